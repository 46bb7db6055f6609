-- Tells the player which tool he lacks, and how to get it. The client passes the tool's item.
local Items = require 'Mox/GUI/Items'
local PanelMgr = require 'Mox/GUI/Engine/PanelMgr'

local M = require('Mox/GUI/Engine/Window').Define()

function M:Build(view)
  view:Click('Recipe', function()
    self:Close()
    PanelMgr.CheckShow(Mox.GUI.PanelId.BLUEPRINT, Config.Item[self.tool].BluePrintId)
  end)
  self:On(Events.MESSAGE_RESET_COMMON_BAG_CELL)
end

function M:Open(tool) self.tool = tool end

function M:Refresh(view)
  if Items.Count(self.tool) > 0 then return self:Go() end
  view:Slot('Slot', { item = self.tool })
  view:Text('Name', Items.Name(self.tool))
end

return M
