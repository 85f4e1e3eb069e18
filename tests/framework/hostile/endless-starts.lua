local E = Client.Engine
function Vesk_Perfect_Base_Start()
    local next = E.Scene.Create("t"):Add(Client.GameLuaBehaviour)
    next.isLuaHaveLifeCycle = true
end
Vesk_Perfect_Base_Start()
