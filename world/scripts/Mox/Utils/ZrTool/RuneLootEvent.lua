-- The server drops the rune after the DelayTime. It counts that time itself, so it is told at once that the hero has arrived.
return { OnEnter = Event.TellServer }
