-- The places where it rains. The rain follows the hero, the light is weaker, and an effect whose row has a "WeatherEffect" is replaced by that one.
local Audio, Weather = Mox.Engine.AudioManager.Instance, Jq.Game.WeatherType

local Barrow = 23005301
local Rainy = { [Barrow] = true }
local RAIN = 53700032
local Light, Shade, Air = 0.85, 0.5, Engine.Color.New(0.6, 0.66, 0.76, 1)

local function dim(sun)
  sun.Intensity = sun.Intensity * Light
  sun.ShadowStrength = sun.ShadowStrength * Shade
  sun.Haze = Engine.Color.Lerp(sun.Haze, Air, 0.5)
end

Messages.AddMessageListener(Events.SWITCH_SCENE_FINISHED, function()
  local hero, rains = Data.myPlayerUnit, Rainy[Data.CurrentRaidId]
  Data.currentWeatherType = rains and Weather.Rain or Weather.Normal
  if not rains or not hero then return end
  local rain = Mox.Engine.EffectMgr.Instance:PlayEffectsForUnit(hero, RAIN, hero.LocalPosition, false, 0, 0)
  if rain then rain.NoSetParticleByQuality = true end
  Audio:PlayAudio('rain', Audio.SceneSoundInstance, Audio.MusicVolume)
  local sun = Engine.Scenes.Find('Sun')
  if sun then dim(sun:GetComponent(typeof(Engine.Sunlight))) end
end)
