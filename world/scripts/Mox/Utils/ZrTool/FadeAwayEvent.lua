-- Fades a part of the scene out, or in again.
return Event.Define(function(data) Event.Part(data.target, Mox.Share.FadeAwayTarget):Toggle(data.duration) end, 'lasts')
