return require('Mox/Utils/ZrTool/Spawn')()
