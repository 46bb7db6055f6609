-- The Use button. The client chooses what it acts on, and gathers for as long as it is held.
local Events = require 'Mox/Generated/EventConstants'
local UnitPlates = require 'Mox/GUI/Hud/UnitPlates'
local GatherMgr = Mox.Manager.GatherMgr

local M = require('Mox/GUI/Engine/Piece').Define()

-- What a click does to the other things that can be chosen: action(id, icon) by 'furniture', 'piece', 'pet', 'vehicle' or 'npc'.
-- A rider has chosen nothing: he gets 'vehicle' with id 0.
M.actions = {}

local function chosen(icon)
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
    if down and self.beside then return Mox.GUI.TouchPickMgr.Instance:OnHitNpc(self.beside) end
    GatherMgr.Instance.IsPressingGatherBtn = down
  end)
  view:Click('', function()
    local kind, id = chosen(self.icon)
    if M.actions[kind] then M.actions[kind](id, self.icon) end
  end)
  self:Listen(Events.PLAYER_OPT_OBJ_UPDATE, function(message)
    self.icon = message.Body
    self:Refresh(view)
  end)
end

-- It stays in its place with nothing to use, so that a finger which holds it goes on to the next thing.
function M:Refresh(view)
  local icon = self.icon or self.besideIcon
  view:Sprite('Sign', icon or 'Hand')
  view:Color('Sign', icon and 'accent' or 'text')
  view:Component('Sign', Engine.Sprite).Alpha = icon and 1 or 0.35
end

function M:LookBeside()
  local pid, icon
  if not self.icon then pid, icon = UnitPlates.WaitingForTap() end
  if pid == self.beside then return end
  self.beside, self.besideIcon = pid, icon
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
