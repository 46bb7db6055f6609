-- The first script. The client adds the functions that read tables to JqConfig.
JqConfig = {}
