-- Plays the effect that a mark in the scene names.
return Event.Define(function(data, tool) tool:PlayEffect(Event.Part(data.effect, Mox.Share.EnvEffect)) end)
