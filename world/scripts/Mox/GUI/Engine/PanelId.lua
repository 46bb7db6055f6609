-- The panels' numbers; the client has the list.
return Mox.GUI.PanelId
