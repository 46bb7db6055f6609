-- The Use button. The client chooses what it acts on (GatherMgr.Choice.cs), and gathers for as long as it is held.
local Events = require 'Mox/Generated/EventConstants'
local Messages = require 'Mox/Manager/MessageManager'
local GatherMgr = Mox.Manager.GatherMgr

local M = require('Mox/GUI/Engine/Piece').Define()

-- What it does with all that isn't gathered: action(id) by 'furniture', 'piece', 'pet', 'vehicle' or 'npc'.
-- A rider has chosen nothing: he gets 'vehicle' with id 0.
M.actions = {}

-- Those who are more than their row tells answer by a script: people[row]().
M.people = {}

function M.actions.npc(id)
  local unit = Mox.Engine.GameDataMgr.Instance:GetPlayerUnit(id)
  local answer = unit and M.people[unit.ClientData.SubType]
  if answer then answer() else Mox.GUI.TouchPickMgr.Instance:OnHitNpc(id) end
end

-- The sign of what is chosen. The client tells it once, and after a log-in that may be before the button is there.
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

-- False when there is only something to gather, or nothing.
local function act()
  local kind, id = chosen()
  if kind then M.actions[kind](id) end
  return kind ~= nil
end

-- The hero has come to what was clicked.
Messages.AddMessageListener(Events.BC_MESSAGE_CLICK_OBJ, act)

function M:Build(view)
  self.ring = view:Component('Ring', Engine.Sprite)
  view:Hold('', function(down) GatherMgr.Instance.IsPressingGatherBtn = down and not act() end)
  self:On(Events.PLAYER_OPT_OBJ_UPDATE)
end

-- It stays in its place with nothing to use, so that a finger which holds it goes on to the next thing.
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
