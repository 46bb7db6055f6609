-- Somebody speaks to the player. The client's list counts from 0: 2 is what is said, a row of the table of dialogues.
local View = require 'Mox/GUI/Engine/View'
local Ids = require 'Mox/Generated/Ids'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local GameDataMgr, WorldMapMgr, Id = Mox.Engine.GameDataMgr, Mox.Manager.WorldMapMgr, Mox.GUI.PanelId

local M = {}
function M.New() return M end   -- there is one such panel

local view, row

local function say(id)
  row = Config.DialogActionsDialog[id]
  if not row then return false end
  view:Text('Window/Name', View.Say(row.Name))
  view:Text('Window/Text', View.Say(row.Message))
  return true
end

local function goOn()
  if row and say(row.NextDialog) then return end
  PanelMgr.Close(Id.NPC_CHATDIALOG)
  -- On the map it was about the first journey.
  if GameDataMgr.Instance.CurrentRaidId == Ids.Raid.World then WorldMapMgr.Instance:guideToClickRun() end
end

function M:Awake(go)
  view = View.New(go)
  view:Click('Window/Next', goOn)
end

function M:OnShow(message)
  if not say(message.data[2]) then goOn() end
end

return M
