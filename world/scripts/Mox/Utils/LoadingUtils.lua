-- The client runs this file anew for each loading and polls "isDone" of the table it gets.
local SceneLoading = require 'Mox/Utils/SceneLoading'
return { LoadLoginRes = SceneLoading.Login, LoadRaidSceneRes = SceneLoading.Raid }
