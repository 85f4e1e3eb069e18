-- Objects that are scripts. In a template, "LuaNode": { "luaName": "car", "isUpdate": true } gives its object a component of
-- the class that the module "car" returns; a LuaSceneSingleton gets the only one, which others reach as the global "car".
--
--   local Car = {}
--   Car._DefineList = { { name = "speed", type = Client.System.Single } }   -- what the template's LuaData may set
--   function Car:Start() ... end
--   function Car:Update() ... end            -- if the node asks for it
--   function Car:OnCollisionEnter(contact) ... end
--   return Car
--
-- A component knows its object, its node, and by their names what the template's BraskReferCollection lists.
local Library = Client.lib_Tarnvo

local LuaNodes = {}

local function bind(node)
    local class = require(node.luaName)
    local component = setmetatable({ object = node.Object, node = node }, { __index = class })
    node.luaComp = component
    if node.luaData then
        node.luaData:InitLua(component)
    end
    if node.referCol then
        node.referCol:Bind(component)
    end
    if node.hasLuaNodeEvent then
        for _, event in pairs(node.Object:FindAll(Library.LuaNodeEvent)) do
            event:Bind(node)
        end
    end
    if node.isStaticType then
        _G[node.luaName] = component
    end
    node.luaBehaviour.Enabled = true -- it has slept until now
    if not node.isStaticType then
        node.luaBehaviour:BindLuaTable(component)
    end
end

--- To be called when a level's objects are there; those that are made later get their components at once.
function LuaNodes.begin()
    Library.BraskGame.Instance.createLuaComponentDel = function(object)
        for _, node in pairs(object:FindAll(Library.LuaNode)) do
            if not node.luaComp then
                bind(node)
            end
        end
    end
end

-- What belongs to a global component is called by global functions.
for _, moment in ipairs { "Start", "OnEnable", "OnDisable", "Update", "FixedUpdate", "LateUpdate", "OnDestroy" } do
    _G["Vesk_Perfect_Base_" .. moment] = function(behaviour)
        local name = behaviour.AwakeStartLuaSrcName
        local component = _G[name]
        if component and component[moment] then
            component[moment](component)
        end
        if component and component.node and moment == "OnDestroy" then
            _G[name] = nil
        end
    end
end

return LuaNodes
