-- Shows that the hero has gained a level: light rises around him, the number counts up, and a line says what is new.
local View = require 'Mox/GUI/Engine/View'

local Seconds = 4
local LevelStars = 53700034
local NewRecipes, NewPlaces = 3600004, 3600005
local AboveBuildList = 62

local M = require('Mox/GUI/Engine/Window').Define()

function M:Open(data)
  local level, recipes, places = data[0], data[2], data[3]
  Mox.Utils.GuiUtils.PlayLevelUpEffect(level)
  local hero = Data.myPlayerUnit
  for _, effect in ipairs(hero and { Ids.Effect.LevelUp, LevelStars } or {}) do
    Mox.Engine.EffectMgr.Instance:PlayEffectsForUnitId(hero.Pid, effect, hero.LocalPosition, false, 0, 0)
  end

  -- Only counts recipes that still have to be learned, since the others have already been named.
  local gains, toLearn = {}, 0
  for i = 0, recipes and #recipes - 1 or -1 do
    if not Mox.Manager.HeroMgr.Instance:IsBluePrintUnlocked(recipes[i]) then toLearn = toLearn + 1 end
  end
  if toLearn > 0 then gains[#gains + 1] = View.Say(NewRecipes, toLearn) end
  if places and #places > 0 then gains[#gains + 1] = View.Say(NewPlaces, #places) end
  self.view:Text('Gains/Text', table.concat(gains, '  ·  '))
  self.view:Show('Gains', #gains > 0)
  self.view:Find('Gains').transform.localPosition = Engine.Vector3.New(0, Mox.Build.BuildModeMgr.Instance.InBuildMode and AboveBuildList or 0, 0)
  self:CloseAfter(Seconds)
end

return M
