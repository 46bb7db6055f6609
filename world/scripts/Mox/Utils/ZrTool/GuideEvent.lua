-- Highlights what the player needs now.
local Times = 3
local Parts = {   -- by GuideType
  [1] = 'Hud/NoviceCollectionPanel', [2] = 'Joystick/Base', [3] = 'Hud/Attack', [4] = 'Hud/Skill1', [5] = 'Hud/Boss', [6] = 'Hud/Swap', [8] = 'Hud/Top/LevelNote',
  [9] = 'Hud/Use', [10] = 'Hud/Skill5',
}

return Event.Define(function(data)
  for _ = 1, Times do
    Event.LightUp(Parts[data.guideType])
    Event.Wait(1.3)
  end
end)
