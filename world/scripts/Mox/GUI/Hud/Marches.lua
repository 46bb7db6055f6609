-- Plates over everybody who is on the way over the map. The client calls these in every frame, so they only note what changed.
local Follower = require 'Mox/GUI/Hud/Follower'

-- Sprite behind the sign, and the sign's colour.
local Mine, Others = { 'RoundAccent', Engine.Color.Parse('2a1608') }, { 'RoundButton', Engine.Color.Parse('a8c8e0') }
local Margin = 18   -- on both sides of the text together

local M = {}
local marches = {}   -- who → march

local function write(view, text)
  view:Text('Text', text)
  view:Show('Tag', text ~= '')
  view:Component('Tag', Engine.Sprite).Width = view:Component('Text', Engine.Label).Width + Margin
end

function M.Update(who, node, text, icon)
  local march = marches[who]
  if not march then
    march = {}
    marches[who] = march
    march.follower = Follower.New('MarchPlate', node, function(view)
      local look = who == 'me' and Mine or Others
      view:Component('Back', Engine.Sprite).SpriteName = look[1]
      view:Component('Icon', Engine.Sprite).SpriteName, view:Component('Icon', Engine.Sprite).Color = icon, look[2]
      write(view, march.text)
    end)
  end
  march.follower:Follow(node)
  if march.text == text then return end
  march.text = text
  if march.follower.view then write(march.follower.view, text) end
end

function M.Remove(who)
  if marches[who] then marches[who].follower:Destroy() end
  marches[who] = nil
end

return M
