-- What the player sees all the time: his condition, and the buttons for what he can do.
local View = require 'Mox/GUI/Engine/View'
local Events = require 'Mox/Generated/EventConstants'
local Messages = require 'Mox/Manager/MessageManager'
local Hint = require 'Mox/GUI/Hud/Hint'
local Plates = require 'Mox/GUI/Hud/UnitPlates'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local GameDataMgr, HeroMgr, Id = Mox.Engine.GameDataMgr, Mox.Manager.HeroMgr, Mox.GUI.PanelId

local PlateSeconds = 0.15   -- between two looks at whether names cover each other

local M = {}
function M.New() return M end   -- there is one such panel

local view
local nextLookAtPlates = 0

local function bar(name, value, max)
  view:Bar('Status/Bars/' .. name, max > 0 and value / max or 0)
  view:Text('Status/Bars/' .. name .. '/Value', name == 'Health' and value .. ' / ' .. max or tostring(value))
end

local function refresh()
  local profile = GameDataMgr.Instance.myProfile
  local hero = profile and HeroMgr.Instance:GetHero(profile.mainHeroId)
  if not hero then return end
  bar('Health', hero.hp, hero.hpMax)
  bar('Hunger', hero.hunger, hero.hungerMax)
  bar('Thirst', hero.thirst, hero.thirstMax)
  view:Text('Status/Level', tostring(hero.level))
end

local watched = { Events.PLAYER_HP_CHANGE, Events.PLAYER_INFO_CHANGE, Events.PLAYER_LEVEL_CHANGE }

function M:Awake(go)
  view = View.New(go)
  Hint.Bind(view)
  view:Click('Menu/Map', function() Mox.Manager.GatherMgr.Instance:GoToWorld() end)
  view:Click('Menu/Options', function() PanelMgr.CheckShow(Id.SYSTEMSETTING) end)
  for _, event in ipairs(watched) do Messages.AddMessageListener(event, refresh) end
end

function M:OnShow()
  refresh()
  Hint.Show()
  PanelMgr.CheckShow(Id.JOYSTICK)
  PanelMgr.CheckShow(Id.HURT_EFFECT)
  local me = GameDataMgr.Instance.myPlayerUnit
  if me and not me.hudController then Plates.CreatePlayer(me) end   -- the client does it with the next change of his hunger
end

function M:Update()
  local now = Engine.Clock.RealNow
  if now < nextLookAtPlates then return end
  nextLookAtPlates = now + PlateSeconds
  Plates.MakeRoomFor(GameDataMgr.Instance.myPlayerUnit)
end

function M:OnDestroy()
  Hint.Bind(nil)
  for _, event in ipairs(watched) do Messages.RemoveMessageListener(event, refresh) end
end

return M
