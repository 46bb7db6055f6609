-- Values that scripts keep from one place to the next. The client sets accountIp and accountPort.
local M = { accountIp = '', accountPort = 0 }

-- The client only ever sets canEnterGame to true. If it stayed true, the next place would be entered before it has loaded.
function M.BeforeSwitchScene()
  Mox.MoxMain.Instance.canEnterGame = false
  require('Mox/Utils/SceneLoading').Cancel()
end

-- The client calls this when the hero enters or leaves a peaceful place. No script needs it.
function M.ChangeBattleUIs(peaceful, raidId) end

return M
