-- The guide speaks, a row of DialogActionsDialog at a time. Of the client's list, slot 2 is the first row and slot 4 the step that has ended.
local View = require 'Mox/GUI/Engine/View'
local Ids = require 'Mox/Generated/Ids'
local GameDataMgr, WorldMapMgr = Mox.Engine.GameDataMgr, Mox.Manager.WorldMapMgr

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  view:Click('Window/Next', function()
    self.row = Config.DialogActionsDialog[self.row.NextDialog]
    self:Refresh(view)
  end)
end

function M:Open(data)
  self.row, self.guideId = Config.DialogActionsDialog[data[2]], data[4]
end

function M:Finish()
  self:Close()
  local step = self.guideId and Config.Guide[self.guideId]
  if step and step.Rewards ~= '' then Mox.Controller.GuideController.Instance:GuideOverGetRequest(self.guideId) end
  -- On the map it was about the first journey.
  if not step and GameDataMgr.Instance.CurrentRaidId == Ids.Raid.World then WorldMapMgr.Instance:guideToClickRun() end
end

function M:Refresh(view)
  if not self.row then return self:Finish() end
  view:Portrait('Window/Portrait', self.row.Drawing)
  view:Text('Window/Name', View.Say(self.row.Name))
  view:Text('Window/Text', View.Say(self.row.Message))
end

return M
