local View = require 'Mox/GUI/Engine/View'

local M = require('Mox/GUI/Engine/Window').Define()

function M:Refresh(view) view:Text('Title', View.Say(Config.Raid[Data.CurrentRaidId].Name)) end

return M
