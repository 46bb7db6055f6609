-- The places where it rains or snows. The rain or snow follows the hero, the light is dimmer, and effects are replaced by the "WeatherEffect" of their rows.
local Routines = require 'Mox/Utils/Routines'
local Audio, Weather = Mox.Engine.AudioManager.Instance, Jq.Game.WeatherType

local FirstThunder, Thunder = 8, 25   -- seconds until a storm's first thunder, and then roughly between thunderclaps
local Lightning, Pale = { 2.2, 1.2, 1.7, 1 }, Engine.Color.New(0.8, 0.88, 1, 1)   -- how much brighter each flash makes the place, and the colour of its light

local Rain = { type = Weather.Rain, effect = 53700032, sound = 'rain', light = 0.85, shade = 0.5, air = Engine.Color.New(0.6, 0.66, 0.76, 1) }
local Snow = { type = Weather.Snow, effect = 53717101, light = 1, shade = 0.8, air = Engine.Color.New(0.84, 0.9, 0.97, 1) }
local Always = { [23005301] = Rain, [23000171] = Snow }   -- by place

local function dim(sun, weather)
  sun.Intensity = sun.Intensity * weather.light
  sun.ShadowStrength = sun.ShadowStrength * weather.shade
  sun.Haze = Engine.Color.Lerp(sun.Haze, weather.air, 0.5)
end

local storm

local function rage(sun)
  local usual, color = sun.Intensity, sun.Color
  Routines.Wait(FirstThunder)
  while true do
    for _, light in ipairs(Lightning) do
      sun.Intensity, sun.Color = usual * light, light > 1 and Pale or color
      Routines.Wait(0.07)
    end
    Routines.Wait(0.5 + math.random())
    Audio:PlayEffectAudio('thunder')
    Routines.Wait(Thunder * (0.6 + 0.8 * math.random()))
  end
end

require('Mox/Manager/PlaceChange').Clears(function() Routines.Stop(storm) end)

Messages.AddMessageListener(Events.SWITCH_SCENE_FINISHED, function()
  local hero, weather = Data.myPlayerUnit, Always[Data.CurrentRaidId]
  Data.currentWeatherType = weather and weather.type or Weather.Normal
  if not weather or not hero then return end
  local falling = Mox.Engine.EffectMgr.Instance:PlayEffectsForUnit(hero, weather.effect, hero.LocalPosition, false, 0, 0)
  if falling then falling.NoSetParticleByQuality = true end
  if weather.sound then Audio:PlayAudio(weather.sound, Audio.SceneSoundInstance, Audio.MusicVolume) end
  local sun = Engine.Scenes.Find('Sun')
  if not sun then return end
  sun = sun:GetComponent(typeof(Engine.Sunlight))
  dim(sun, weather)
  if weather == Rain then storm = Routines.Start(function() rage(sun) end) end
end)
