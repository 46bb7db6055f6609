-- The client runs this file anew whenever something is loaded, and asks the returned table again and again whether it "isDone".
local SceneLoading = require 'Mox/Utils/SceneLoading'
return { LoadLoginRes = SceneLoading.Login, LoadRaidSceneRes = SceneLoading.Raid }
