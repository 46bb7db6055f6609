-- Plays a cutscene. The hero can't move for the event's noMoveTime, or until the player skips the scene.
local Prefs = Engine.Prefs

local function hasSeen(name)
  local key = 'CutsceneSeen' .. Data.myId .. name
  local seen = Prefs.HasKey(key)
  Prefs.SetInt(key, 1)
  return seen
end

return Event.Define(function(data)
  local name = data.cutsceneName
  Cutscene.Play(name)
  if data.isOnce and hasSeen(name) then return Cutscene.Find(name):JumpToEnd() end
  Event.HoldHero(function()
    local cutscene = Cutscene.Find(name)
    return cutscene and cutscene.playing and not cutscene.passed and cutscene.Elapsed < cutscene.noMoveTime
  end)
end, 'lasts')
