-- Plates over everybody who is on the way over the map. The client calls these in every frame, so they only note what changed.
local Follower = require 'Mox/GUI/Hud/Follower'

local M = {}
local marches = {}   -- who → march

function M.Update(who, node, text, icon)
  local march = marches[who]
  if not march then
    march = {}
    marches[who] = march
    march.follower = Follower.New('MarchPlate', node, function(view)
      view:Component('Icon', Engine.Sprite).SpriteName = icon
      view:Text('Text', march.text)
    end)
  end
  march.follower:Follow(node)
  if march.text == text then return end
  march.text = text
  if march.follower.view then march.follower.view:Text('Text', text) end
end

function M.Remove(who)
  if marches[who] then marches[who].follower:Destroy() end
  marches[who] = nil
end

return M
