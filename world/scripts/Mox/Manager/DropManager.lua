-- Things that lie on the ground belong to the client; the scripts keep none.
return { Clear = function() end }
