-- Plays the effect named by a mark in the scene.
return Event.Define(function(data, tool) tool:PlayEffect(Event.Part(data.effect, Mox.Share.EnvEffect)) end)
