-- Shows or hides an object.
return Event.Define(function(data) Event.Object(data.target):SetActive(data.isEnable) end, 'lasts')
