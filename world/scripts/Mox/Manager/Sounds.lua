-- Sounds that scripts play, and what they let the hero say.
local Audio, Clock = Mox.Engine.AudioManager.Instance, Engine.Clock

local M = {}
local saidAt = {}

function M.Play(name) Audio:PlayUIAudio(name) end

-- Lets the hero say something, unless he has said it within so many seconds.
function M.Say(name, seconds)
  local now = Clock.RealNow
  if saidAt[name] and now - saidAt[name] < seconds then return end
  saidAt[name] = now
  Audio:PlayPlayerAudio(name)
end

return M
