-- Who has no user number yet should see at once where to begin: the two buttons of the login screen change their looks.
local Sprite, Label, Color = Engine.Sprite, Engine.Label, Engine.Color

local Strong = { sprite = 'Button', text = Color.Parse('2a1608') }
local Quiet = { sprite = 'ButtonQuiet', text = Color.Parse('f5ead9') }

local function dress(view, button, look)
  view:Component(button, Sprite).SpriteName = look.sprite
  view:Component(button .. '/Label', Label).Color = look.text
end

return function(view, isFirst)
  dress(view, 'Card/NewPlayer', isFirst and Strong or Quiet)
  dress(view, 'Card/Enter', isFirst and Quiet or Strong)
end
