-- Plays a cutscene, and holds the hero for its noMoveTime or until it is skipped.
local Event = require 'Mox/Utils/ZrTool/Event'

return Event.Define(function(data)
  Cutscene.Play(data.cutsceneName)
  if data.isFirstVisitOnly and Mox.Manager.RaidManager.Instance.IsReturn then return Cutscene.Find(data.cutsceneName):Skip() end
  Event.HoldHero(function()
    local cutscene = Cutscene.Find(data.cutsceneName)
    return cutscene and cutscene.playing and not cutscene.passed and cutscene.Elapsed < cutscene.noMoveTime
  end)
end)
