-- The client runs this file again whenever something is loaded, and keeps asking the returned table whether it "isDone".
local SceneLoading = require 'Mox/Utils/SceneLoading'
return { LoadLoginRes = SceneLoading.Login, LoadRaidSceneRes = SceneLoading.Raid }
