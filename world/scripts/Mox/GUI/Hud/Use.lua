-- The Use button. The client chooses the thing to use (GatherMgr.Use.cs), and gathers as long as the button is held.
local GatherMgr = Mox.Manager.GatherMgr

local M = require('Mox/GUI/Engine/Piece').Define()

-- What the button does with things that aren't gathered: action(id) by 'furniture', 'piece', 'pet', 'vehicle' or 'npc'.
-- While the hero rides, nothing can be chosen: the button then calls 'vehicle' with id 0, which lets him get off.
M.actions = {}

-- What the button does with certain NPCs instead of opening their usual dialogue: a function by the number of the NPC's table row.
M.people = {}

function M.actions.npc(id)
  local unit = Data:GetPlayerUnit(id)
  local answer = unit and M.people[unit.ClientData.SubType]
  if answer then answer() else Mox.GUI.TouchPickMgr.Instance:OnHitNpc(id) end
end

-- The icon of the chosen thing. The client sends it only when it changes, and after a log-in that may be before the button exists.
local icon
Messages.AddMessageListener(Events.PLAYER_OPT_OBJ_UPDATE, function(message) icon = message.Body end)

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

-- Sent when the hero can use the chosen thing: the player has pressed the button beside it, or clicked it.
Messages.AddMessageListener(Events.BC_MESSAGE_CLICK_OBJ, function()
  local kind, id = chosen()
  if kind then M.actions[kind](id) end
end)

function M:Build(view)
  self.ring = view:Component('Ring', Engine.Sprite)
  view:Hold('', function(down)
    local gathers = GatherMgr.Instance:HoldUse(down)
    if down then self.gathers = gathers end
  end)
  -- If the player was holding the key when the connection was lost, his hero keeps gathering once he is back.
  self:Listen(Events.MESSAGE_ON_CLOSE_LOADING, function()
    if self.gathers then view:Component('', Engine.KeyTwin):GoOn() end
  end)
  self:On(Events.PLAYER_OPT_OBJ_UPDATE)
end

-- The button stays visible while there is nothing to use, so that a finger on it can keep holding until the next thing comes.
function M:Refresh(view)
  view:Sprite('Sign', icon or 'Hand')
  view:Color('Sign', icon and 'accent' or 'text')
  view:Component('Sign', Engine.Sprite).Alpha = icon and 1 or 0.35
end

function M:Update()
  local left = GatherMgr.Instance.GatherCDTime
  if left == 0 and not self.whole then return end
  self.whole = left > 0 and math.max(left, self.whole or 0) or nil
  self.ring.FillAmount = self.whole and 1 - left / self.whole or 0
end

return M
