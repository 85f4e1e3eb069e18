-- Says who may be dragged, and who takes what.
local Packing = {}
local UI, Engine = Client.War.UI, Client.Engine
local fruit = { apple = true, cherries = true, melon = true, orange = true }

function Packing:New() return setmetatable({}, { __index = self }) end

function Packing:Awake(arguments) self.object = arguments[0] end

function Packing:Start()
    local told = self.object:GetChild("Told"):Get(Engine.Text)
    local function say(text) told.Content = text end

    for _, thing in pairs(self.object:GetChild("Shelf"):FindAll(UI.Draggable, Engine.In.AllChildren)) do
        local name = thing.Object.Name
        thing.getDragEnable = function()
            if name == "stone" then say("The stone is too heavy") end
            return name ~= "stone"
        end
        thing.getUserData = function() return name end
        thing.onBeginDrag = function() say("Where does the " .. name .. " go?") end
        thing.onAccept = function(other)
            if name ~= "stone" then say("The " .. other .. " and the " .. name .. " change places") end
            return name ~= "stone"
        end
    end

    for _, place in pairs(self.object:GetChild("Shelf"):FindAll(UI.DropZone, Engine.In.AllChildren)) do
        place.onAccept = function(name) return name ~= "stamp" and #place.Object.Children == 0 end
    end

    self.object:GetChild("Basket"):Get(UI.DropZone).onAccept = function(name)
        say(fruit[name] and "The basket takes the " .. name or "The basket refuses the " .. name)
        return fruit[name] == true
    end

    local stamp, stamps = self.object:GetChild("Stamp"), self.object:GetChild("Card/Stamps")
    stamp:Get(UI.DraggableImage).getUserData = function() return "stamp" end
    self.object:GetChild("Card"):Get(UI.DropZone).onAccept = function(name)
        if name == "stamp" and #stamps.Children < 6 then
            Engine.Scene.Create("Star", stamps):Add(Engine.Image).Sprite = stamp:Get(Engine.Image).Sprite
            say(string.format("%d of 6 stamps", #stamps.Children))
        end
        return false
    end
end

return Packing
