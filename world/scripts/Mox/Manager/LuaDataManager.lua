-- What the scripts remember between places. The client writes accountIp and accountPort.
local M = { accountIp = '', accountPort = 0 }

-- The client never takes this back itself: without it the next place would be entered before it stands.
function M.BeforeSwitchScene()
  Mox.MoxMain.Instance.canEnterGame = false
  require('Mox/Utils/SceneLoading').Cancel()
end

-- Entering and leaving a place where nobody fights.
function M.ChangeBattleUIs(peaceful, raidId) end

return M
