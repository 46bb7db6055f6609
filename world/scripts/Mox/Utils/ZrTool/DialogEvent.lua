-- Opens a dialogue. With a jobId, it only opens for heroes with that job.
return Event.Define(function(data, tool)
  if data.jobId == 0 or tool:IsMyJob(data.jobId) then tool:ShowDialog(data.dialogId) end
end)
