-- The Use button. The client chooses what it acts on, and gathers for as long as it is held.
local Events = require 'Mox/Generated/EventConstants'
local UnitPlates = require 'Mox/GUI/Hud/UnitPlates'
local GatherMgr = Mox.Manager.GatherMgr

local AtHisFeet = 1.7   -- metres

local M = require('Mox/GUI/Engine/Piece').Define()

-- What a click does to the other things that can be chosen: action(id, icon) by 'furniture', 'piece', 'pet', 'vehicle' or 'npc'.
-- A rider has chosen nothing: he gets 'vehicle' with id 0.
M.actions = {}

-- Of what is chosen. The client tells it once, and after a log-in that may be before the button is there.
local icon
local Messages = require 'Mox/Manager/MessageManager'
Messages.AddMessageListener(Events.PLAYER_OPT_OBJ_UPDATE, function(message) icon = message.Body end)
-- Furniture that was clicked, once he is there.
Messages.AddMessageListener(Events.BC_MESSAGE_CLICK_OBJ, function(message) M.actions.furniture(message.Body) end)

local function chosen()
  local manager = GatherMgr.Instance
  local ids = {
    furniture = manager.CurrentOptFurnitureId, piece = manager.CurrentOptBuildingId,
    pet = manager.CurrentPetId, vehicle = manager.CurrentVehicleId, npc = manager.CurrentNPCId,
  }
  for kind, id in pairs(ids) do
    if id ~= 0 then return kind, id end
  end
  if icon == GatherMgr.VEHICLE_ICON_NAME then return 'vehicle', 0 end
end

function M:Build(view)
  self.ring = view:Component('Ring', Engine.Sprite)
  view:Hold('', function(down)
    -- With nothing chosen it stands in for a tap on who, or what, waits for one beside him.
    if down then self.answered = self.beside end
    if down and self.answered then return Mox.GUI.TouchPickMgr.Instance:OnHitNpc(self.answered) end
    GatherMgr.Instance.IsPressingGatherBtn = down
    if down then self.sign, self.kind, self.id = icon, chosen() end
  end)
  -- What it showed when it went down: by the time a finger lets go, the dog may have come.
  view:Click('', function()
    if not self.answered and M.actions[self.kind] then M.actions[self.kind](self.id, self.sign) end
  end)
  self:On(Events.PLAYER_OPT_OBJ_UPDATE)
end

-- It stays in its place with nothing to use, so that a finger which holds it goes on to the next thing.
function M:Refresh(view)
  local sign = self.besideSign or icon
  view:Sprite('Sign', sign or 'Hand')
  view:Color('Sign', sign and 'accent' or 'text')
  view:Component('Sign', Engine.Sprite).Alpha = sign and 1 or 0.35
end

-- What a quest asks for, and what lies at his feet, comes before a tree or bush that he can reach.
function M:LookBeside()
  local pid, sign, metres, isAskedFor = UnitPlates.WaitingForTap()
  if icon and chosen() ~= 'pet' and not isAskedFor and not (sign == 'Hand' and metres < AtHisFeet) then pid, sign = nil, nil end
  if pid == self.beside then return end
  self.beside, self.besideSign = pid, sign
  self:Refresh(self.view)
end

function M:Update()
  self:LookBeside()
  local left = GatherMgr.Instance.GatherCDTime
  if left == 0 and not self.whole then return end
  self.whole = left > 0 and math.max(left, self.whole or 0) or nil
  self.ring.FillAmount = self.whole and 1 - left / self.whole or 0
end

return M
