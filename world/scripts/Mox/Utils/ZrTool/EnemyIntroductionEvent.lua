-- Shows an enemy's name over the place where he is waiting, with the gold he drops and his weakness.
local LevelNote = require 'Mox/GUI/Hud/LevelNote'
local Say = require('Mox/GUI/Engine/View').Say
local Paint = require('Mox/GUI/Engine/Theme').Paint

return Event.Define(function(d)
  local text = Paint('heading', Say(d.enemyName))
  if d.bounty > 0 then text = text .. '  ·  ' .. T('%s gold', d.bounty) end
  if d.weakness ~= '' then text = text .. '\n' .. Say(d.weakness) end
  local card = LevelNote.TellAt(Event.Place(d.pos), d.height, text)
  Event.Wait(d.duration)
  card:Destroy()
end)
