-- The numbers of the panels, from the client's list.
return Mox.GUI.PanelId
