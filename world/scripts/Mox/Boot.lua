-- The first script that runs. The client adds the functions that read tables to JqConfig.
JqConfig = {}
