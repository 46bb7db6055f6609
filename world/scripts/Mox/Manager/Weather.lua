-- The places where it rains or snows. That follows the hero, the light is weaker, and an effect whose row has a "WeatherEffect" is replaced by that one.
local Audio, Weather = Mox.Engine.AudioManager.Instance, Jq.Game.WeatherType

local Rain = { type = Weather.Rain, effect = 53700032, sound = 'rain', light = 0.85, shade = 0.5, air = Engine.Color.New(0.6, 0.66, 0.76, 1) }
local Snow = { type = Weather.Snow, effect = 53717101, light = 1, shade = 0.8, air = Engine.Color.New(0.84, 0.9, 0.97, 1) }
local Always = { [23005301] = Rain, [23000171] = Snow }   -- by place

local function dim(sun, weather)
  sun.Intensity = sun.Intensity * weather.light
  sun.ShadowStrength = sun.ShadowStrength * weather.shade
  sun.Haze = Engine.Color.Lerp(sun.Haze, weather.air, 0.5)
end

Messages.AddMessageListener(Events.SWITCH_SCENE_FINISHED, function()
  local hero, weather = Data.myPlayerUnit, Always[Data.CurrentRaidId]
  Data.currentWeatherType = weather and weather.type or Weather.Normal
  if not weather or not hero then return end
  local falling = Mox.Engine.EffectMgr.Instance:PlayEffectsForUnit(hero, weather.effect, hero.LocalPosition, false, 0, 0)
  if falling then falling.NoSetParticleByQuality = true end
  if weather.sound then Audio:PlayAudio(weather.sound, Audio.SceneSoundInstance, Audio.MusicVolume) end
  local sun = Engine.Scenes.Find('Sun')
  if sun then dim(sun:GetComponent(typeof(Engine.Sunlight)), weather) end
end)
