local T = Client.System.Threading
local start = function() print("never") end
T.Thread(start):Start()
T.Timer(start):Change(0, 1000000)
T.ThreadPool.QueueUserWorkItem(start)
