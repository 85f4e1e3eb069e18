-- Shoots, turns and switches.
local Aiming = {}
local UI, Engine = Client.War.UI, Client.Engine

function Aiming:New() return setmetatable({}, { __index = self }) end

function Aiming:Awake(arguments) self.object = arguments[0] end

function Aiming:Start()
    local title = self.object:GetChild("Title"):Get(Engine.Text)
    local crosshair, compass = self.object:GetChild("Crosshair"):Get(UI.Crosshair), self.object:GetChild("Compass"):Get(UI.CompassImage)
    crosshair:CreateImgs()
    crosshair:Show()
    self.object:Get(UI.ClickedOnScreen).onClick:Add(function()
        crosshair:OnWeaponFire()
        title.Content = "Bang!"
    end)
    self.object:Get(UI.SwipeOnScreen).onMove:Add(function(way) compass.offset = compass.offset - way.X * compass.range end)

    local function onClick(name, call)
        local picture = self.object:GetChild(name .. "/Picture")
        picture:Get(Engine.Button).Clicked:Add(function() call(picture) end)
    end
    local isGrey, isSelected = false, false
    onClick("Grey", function(picture)
        isGrey = not isGrey
        picture:Get(UI.ImageGray):SetEnable(isGrey)
    end)
    onClick("Shape", function() title.Content = "Right on the star" end)
    onClick("Jump", function(picture)
        isSelected = not isSelected
        local animation = picture:Get(UI.ImageSelectAnimation)
        if isSelected then animation:Select() else animation:UnSelect() end
    end)
end

return Aiming
