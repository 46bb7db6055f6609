-- The login screen.
local View = require 'Mox/GUI/Engine/View'
local MessageBox = require 'Mox/GUI/Panel/MessageBox'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'

local Lists = 1722

local M = {}
function M.New() return M end   -- there is only one such panel

local view

local function hint(text)
  view:Show('Card/Hint', text)
  view:Text('Card/Hint', text or '')
end

local function enter(number)
  -- While a question covered this screen, a slow log-in may have succeeded.
  if not Engine.Life.Alive(view.go) then return end
  hint(nil)
  Data:SetLoginUid(number)
  Data:SetClientConnect()   -- makes the client listen for the connection, after which it sends the log-in
  Data:Login(true, false)
end

-- To the server, 0 means a new player, so a typed 0 isn't sent. Only the server knows which of the other numbers exist.
local function enterAsTyped()
  local field = view:Field('Card/Number')
  local number = math.tointeger(tonumber(field.Value))   -- nil if it has more than 64 bits
  if number and number > 0 then return enter(field.Value) end
  hint(field.Value == '' and T'Enter your player ID, or start as a new player.'
    or number == 0 and T'Player IDs start at 1.' or T('Player IDs end at %d.', math.maxinteger))
  field.IsSelected = true
end

local function beginAnew()
  local known = Data.LoginUid
  if known == 0 then return enter('0') end
  MessageBox.Ask(T'New player', T('This computer will remember the new player instead of ID %s. Write that ID down so you can come back.', known),
    T'Start afresh', function() enter('0') end)
end

local function enterAsChosen(number)
  if number == 0 then beginAnew() else enter(tostring(number)) end
end

function M:Awake(go)
  view, self.isNew = View.New(go), nil
  view:Click('Card/Enter', enterAsTyped)
  view:Field('Card/Number', function() if self.isNew then beginAnew() else enterAsTyped() end end)
  view:Click('Card/NewPlayer', beginAnew)
  view:Click('Lists', function() PanelMgr.CheckShow(Lists, { play = enterAsChosen }) end)
end

function M:OnShow()
  local known = Data.LoginUid
  view:Field('Card/Number').Value = known > 0 and tostring(known) or ''
  view:Text('Version', T('Version %s', Data.appVersion))
end

-- The button for a new player stands out until a player number has been typed or is known on this computer. Enter presses whichever button stands out.
function M:Update()
  local isNew = Data.LoginUid == 0 and view:Field('Card/Number').Value == ''
  if isNew == self.isNew then return end
  self.isNew = isNew
  for button, isMeant in pairs { NewPlayer = isNew, Enter = not isNew } do
    view:Stress('Card/' .. button, isMeant)
    view:Component('Card/' .. button, Engine.KeyTwin).Enabled = isMeant
  end
end

return M
