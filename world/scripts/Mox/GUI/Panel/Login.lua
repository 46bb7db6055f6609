-- The login screen.
local View = require 'Mox/GUI/Engine/View'
local showFirstVisit = require 'Mox/GUI/Panel/FirstVisit'
local GameDataMgr = Mox.Engine.GameDataMgr

local M = {}
function M.New() return M end   -- there is one such panel

local view

local function enter(number)
  local data = GameDataMgr.Instance
  view:Text('Card/Hint', '')
  data:SetLoginUid(number)
  data:SetClientConnect()   -- without it nobody hears of the connection, and no login goes out
  data:Login(true, false)
end

local function enterAsTyped()
  local number = view:Component('Card/Number', Engine.InputField).Value
  if number == '' then return view:Text('Card/Hint', 'Enter your user number, or begin as a new player.') end
  enter(number)
end

function M:Awake(go)
  view = View.New(go)
  view:Click('Card/Enter', enterAsTyped)
  Engine.EventListener.Get(view:Find('Card/Number')).onSubmit = enterAsTyped
  view:Click('Card/NewPlayer', function() enter('0') end)
end

function M:OnShow()
  local known = GameDataMgr.Instance.LoginUid
  view:Component('Card/Number', Engine.InputField).Value = known > 0 and tostring(known) or ''
  showFirstVisit(view, known == 0)
  view:Text('Version', 'Version ' .. GameDataMgr.Instance.appVersion)
end

return M
