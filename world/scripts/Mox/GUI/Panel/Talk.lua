-- Somebody speaks to the player, a row of a table at a time. The client's lists count from 0.
local View = require 'Mox/GUI/Engine/View'
local Events = require 'Mox/Generated/EventConstants'
local Ids = require 'Mox/Generated/Ids'
local Messages = require 'Mox/Manager/MessageManager'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'
local GameDataMgr, WorldMapMgr, Id = Mox.Engine.GameDataMgr, Mox.Manager.WorldMapMgr, Mox.GUI.PanelId

local M = {}
M.__index = M

function M.New() return setmetatable({}, M) end

-- For each panel: the table, its column that names the speaker, the first row in what the client passes, and what follows the talk.
local kinds = {
  [Id.NPC_CHATDIALOG] = {
    table = 'DialogActionsDialog', speaker = 'Name',
    first = function(data) return data[2] end,
    -- On the map it was about the first journey.
    after = function()
      if GameDataMgr.Instance.CurrentRaidId == Ids.Raid.World then WorldMapMgr.Instance:guideToClickRun() end
    end,
  },
  [Id.DIALOG] = {
    table = 'Dialog', speaker = 'LeftName',
    first = function(data) return data end,
    after = function() Messages.SendMessage(Events.DIALOG_HIDE) end,
  },
}

-- Without such a row the talk is over.
function M:Say(rowId)
  local kind = kinds[self.id]
  self.row = Config[kind.table][rowId]
  if not self.row then
    PanelMgr.Close(self.id)
    return kind.after()
  end
  self.view:Text('Window/Name', View.Say(self.row[kind.speaker]))
  self.view:Text('Window/Text', View.Say(self.row.Message))
end

function M:Awake(go)
  self.view = View.New(go)
  self.view:Click('Window/Next', function() self:Say(self.row.NextDialog) end)
end

function M:OnShow(message)
  self.id = message.panelId
  self:Say(kinds[self.id].first(message.data))
end

return M
