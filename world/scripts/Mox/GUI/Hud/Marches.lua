-- The plates of everyone who is travelling on the map. The client calls these functions in every frame, so they only update what has changed.
local Follower = require 'Mox/GUI/Hud/Follower'

-- The sprite behind the sign, and the colour of the sign.
local Mine, Others = { 'RoundAccent', 'onAccent' }, { 'RoundButton', 'steel' }

local BelowModel = Engine.Vector3.New(0, -31, 0)

local M = {}
local marches = {}   -- each journey, by the name of the traveller

local function write(view, text)
  view:Text('Text', text)
  view:Show('Tag', text ~= '')
end

-- Without an icon, the plate is only a text below the traveller's model.
function M.Update(who, node, text, icon)
  local march = marches[who]
  if not march then
    march = {}
    marches[who] = march
    march.follower = Follower.New('MarchPlate', node, function(view)
      local look = who == 'me' and Mine or Others
      view:Sprite('Back', look[1])
      view:Sprite('Icon', icon or '')
      view:Show('Back', icon)
      if not icon then view:Find('Marker').transform.localPosition = BelowModel end
      view:Color('Icon', look[2])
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
