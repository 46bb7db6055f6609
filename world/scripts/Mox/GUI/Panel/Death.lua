-- Shows after the hero's death until the server has revived him. The world behind it is grey and blurred, and only the hero has colours.
-- Meanwhile, the player can watch the members of his clan who are still alive.
local LostThings = require 'Mox/Manager/LostThings'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local View = require 'Mox/GUI/Engine/View'
local Watching = require 'Mox/Manager/Watching'
local HeroMgr = Mox.Manager.HeroMgr

local Killed = 0            -- the cause that comes with a killer's name; any other comes with a whole sentence
local KilledBy, Unknown, Survived = 3600001, 3600002, 3600003
local InFront, Behind = 250, 190   -- depths: in front of windows, and behind those that the player opens while he is watching

local M = require('Mox/GUI/Engine/Window').Define()

local function setApart(hero, panel)
  local redraw = Data.MainCamera.gameObject:GetComponent(typeof(Mox.Effect.CameraExtendRenderModel))
  Data:CameraTrunGray(panel ~= nil)
  Mox.Utils.LuaUtils.EnableCameraBlur(panel ~= nil)
  redraw:Clear()
  if not hero or not hero.CanUseRes then return end
  redraw:SetRendersFromGo(hero.ModelBox)
  redraw.panel = panel
end

function M:Build(view)
  view:Click('Revive', function() HeroMgr.Instance:SendReviveMessage() end)
  view:Click('Watch', function()
    setApart(nil, nil)
    Watching.Start(function(name) self:Watch(name) end)
  end)
  self:Listen(Events.PLAYER_REVIVE_UPDATE, function() self:Close() end)
  self:On(Events.MESSAGE_PICK_BODY_COUNT_DOWN, Events.MESSAGE_PICK_BODY_DELETE)
end

function M:Refresh(view)
  local raid = Data.CurrentRaidId
  self.hasLost = self.hasLost or LostThings.SafeUntil(raid) ~= nil
  view:Text('Lost', LostThings.AreSafe(raid)
    and T('Your materials are where you fell, safe for %s. You keep everything else.', LostThings.TimeLeft(raid))
    or self.hasLost and T'Your materials are no longer safe where you fell, and may be gone by now. You keep everything else.'
    or self.isFirstAtHome and T'You\'ve lost nothing: at home you keep everything.' or T'You\'ve lost nothing.')
end

-- Shows whom the player is watching. When nobody is left (nil), he sees the hero's body again.
function M:Watch(name)
  local view = self.view
  for _, part in ipairs { 'Cover', 'Fallen', 'Cause', 'Record', 'Lost' } do view:Show(part, not name) end
  view:Show('Tip', self.tips and not name)
  view:Show('Watched', name ~= nil)
  view:Component('', Engine.Panel).Depth = name and Behind or InFront
  self.isWatching = name ~= nil
  if name then return view:Plain('Watched/Name', name) end
  Watching.Stop()
  self.chats = nil   -- the next update sets the hero apart, unless the player is chatting
end

function M:Update()
  local canWatch = Watching.IsPossible()
  self.hadMates = self.hadMates or canWatch
  self.view:Show('Watch', canWatch)
  self.view:Show('NoneLeft', self.hadMates and not canWatch and not self.isWatching)
  -- The hero and this panel are drawn again on top of everything and would cover the chat, so they make room for it.
  local chats = PanelMgr.IsOpen(Mox.GUI.PanelId.CHAT_MAIN)
  if chats == self.chats then return end
  self.chats = chats
  if not self.isWatching then setApart(not chats and Data.myPlayerUnit, not chats and self.view:Component('', Engine.Panel) or nil) end
end

function M:Open(data)
  local killer, survived, cause, deaths = data[0], data[1], data[2], data[3]
  self.isFirstAtHome, self.tips, self.hasLost = data[4] == 1, Config.DeadTips[cause + 1], false
  local view = self.view
  PanelMgr.CloseWindows()   -- they would cover the button to revive
  view:Plain('Cause', cause ~= Killed and killer or killer == '' and View.Say(Unknown) or View.Say(KilledBy, killer))
  view:Text('Record', View.Say(Survived, survived, deaths))
  view:Text('Revive/Label', Mox.Manager.WorldMapMgr.Instance:IsInNeighborHome() and T'Wake here' or T'Wake at home')
  if self.tips then
    local row = self.tips
    local tips = { { row.TipsPicture1, row.Language1 }, { row.TipsPicture2, row.Language2 }, { row.TipsPicture3, row.Language3 } }
    local picture, words = table.unpack(tips[math.max(deaths - 1, 0) % #tips + 1])
    view:Sprite('Tip/Picture', picture)
    view:Text('Tip/Words', View.Say(words))
  end
  Mox.Utils.GuiUtils.PlayTweenForward(view:Component('', Engine.TweenAlpha), true)
  self.hadMates = false
  self:Watch(nil)
end

function M:Closed()
  Watching.Stop()
  setApart(nil, nil)
end

return M
