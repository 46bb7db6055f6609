-- Sounds that scripts play, and lines that they make the hero say.
local Audio, Clock = Mox.Engine.AudioManager.Instance, Engine.Clock

local M = {}
local saidAt = {}

function M.Play(name) Audio:PlayUIAudio(name) end

-- Makes the hero say something, unless he has said it within the last so many seconds.
function M.Say(name, seconds)
  local now = Clock.RealNow
  if saidAt[name] and now - saidAt[name] < seconds then return end
  saidAt[name] = now
  Audio:PlayPlayerAudio(name)
end

return M
