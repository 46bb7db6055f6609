-- The list of the quests that are running.
local Way = require 'Mox/GUI/Hud/Way'

local M = require('Mox/GUI/Engine/Piece').Define()
local copies = setmetatable({}, { __mode = 'k' })   -- the lists on the HUD and on the map
local quests = {}

-- lines: name and progress of each quest in turn, counted from 0. requests: for quests that can be settled from afar, the function that does it.
-- ways: for each quest, the function that shows where it goes on, and returns the place to which the hero has to go first; 0 if it is here.
function M.Show(lines, requests, ways)
  quests = {}
  for i = 0, #lines - 1, 2 do quests[#quests + 1] = { name = lines[i], progress = lines[i + 1], request = requests[i // 2], way = ways[i // 2] } end
  for copy in pairs(copies) do
    if Engine.Life.Alive(copy.view.go) then copy:Refresh(copy.view) end
  end
end

function M:Build() copies[self] = true end

function M:Refresh(view)
  view:Show('', #quests > 0)
  view:Repeat('', quests, function(row, quest)
    row:Text('Name', quest.name)
    row:Text('Progress', quest.progress)
    row:Show('Call', quest.request)
    row:Click('', function()
      local raid = quest.way()
      Way.Answer(raid, raid ~= 0 and Way.To(raid) or quest.progress)
    end)
    row:Click('Call', function() quest.request() end)
  end)
end

return M
