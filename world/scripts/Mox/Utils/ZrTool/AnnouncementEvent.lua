-- Shows a row of the table Message.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data, tool) tool:ShowAnnouncement(data.id) end)
