return require('Mox/GUI/Engine/Window').Define()
