-- Shows a row of the table Message.
return Event.Define(function(data, tool, event)
  local isFar = (data.within or 0) > 0 and Engine.Vector3.Distance(Event.Hero().LocalPosition, event.transform.position) > data.within
  if not isFar then tool:ShowAnnouncement(data.id) end
end)
