-- This world has no spirits.
return {}
