-- The list of running quests: a few at a time, so that it doesn't cover much of the field or squeeze the rest of the screen.
local View = require 'Mox/GUI/Engine/View'
local Way = require 'Mox/GUI/Hud/Way'

local Most = 2

local M = require('Mox/GUI/Engine/Piece').Define()
local copies = setmetatable({}, { __mode = 'k' })   -- the lists on the HUD and on the map
local pages, page, first = {}, 1, false
local known   -- each quest's progress in the last list, by the text number of its name, since changing the language isn't progress

local function refresh()
  for copy in pairs(copies) do
    if Engine.Life.Alive(copy.view.go) then copy:Refresh(copy.view) end
  end
end

-- lines: for each quest, the text number of its name, followed by its progress; counted from 0.
-- requests: for quests that can be handed in from afar, the function that does so.
-- ways: for each quest, a function that shows where it continues, and returns the place the hero has to go to first; 0 if he is already there.
-- near: how many of the quests, starting with the first, can be continued in this place. They have pages of their own.
-- comeFirst: whether the list stands above the guide's goal.
function M.Show(lines, requests, ways, near, comeFirst)
  local before = known
  pages, first, known = { {} }, comeFirst, {}
  for i = 0, #lines // 2 - 1 do
    if #pages[#pages] == Most or i == near then pages[#pages + 1] = {} end
    local name = lines[2 * i]
    table.insert(pages[#pages], { name = name, progress = lines[2 * i + 1], request = requests[i], way = ways[i] })
    known[name] = lines[2 * i + 1]:match('%d+/') or ''
    -- A quest that has just been accepted, or has made progress, is shown at once.
    if before and before[name] ~= known[name] then page = #pages end
  end
  page = math.min(page, #pages)
  pages.count = #lines // 2
  refresh()
end

function M:Build(view)
  copies[self] = true
  self:Listen(Events.MESSAGE_ON_CLOSE_LOADING, function()
    page = 1
    self:Refresh(view)
  end)
  view:Click('More', function()
    page = page % #pages + 1
    refresh()
  end)
end

function M:Refresh(view)
  local quests = pages[page] or {}
  local others = (pages.count or 0) - #quests
  view:Show('', #quests + others > 0)
  local place = first and 0 or 1
  if view.go.transform.SiblingIndex ~= place then Engine.Sight.NoteGone(view.go) end
  view.go.transform.SiblingIndex = place
  view:Show('List', #quests > 0)
  view:Show('More', others > 0)
  view:Text('More/Text', T('More quests: %s', others))
  view:Repeat('List', quests, function(row, quest)
    row:Text('Name', View.Say(quest.name))
    row:Text('Progress', quest.progress)
    row:Show('Call', quest.request)
    row:Click('Words', function()
      local raid = quest.way()
      Way.Answer(raid, raid ~= 0 and Way.To(raid) or quest.progress)
    end)
    row:Click('Call', function() quest.request() end)
  end)
end

return M
