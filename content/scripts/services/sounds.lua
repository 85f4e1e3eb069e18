-- Music and the sounds of the screens. The player's switches set the mixer's volumes, which hold for the mini-games too.
local Assets = require "assets"
local AssetLoader = Client.War.Base.AssetLoader
local Preferences = Client.Engine.Preferences

local Sounds = { needed = { "ui/speakers.template" } }
local VOLUMES = { Music = { "VolumeBGM" }, Sound = { "VolumeUI", "VolumeSFX" } }
local SILENCE = -80

local music, effects, wanted

for _, name in ipairs { "press", "tab", "open", "close", "level-won", "level-lost" } do
    table.insert(Sounds.needed, "common/sounds/" .. name .. ".wav")
end

local function apply(switch)
    for _, volume in ipairs(VOLUMES[switch]) do
        music.Group.Mixer:SetVolume(volume, Sounds.isOn(switch) and 0 or SILENCE)
    end
end

function Sounds.start()
    local speakers = Client.Engine.Scene.Create(Assets.get("ui/speakers.template"))
    Client.Engine.Scene.Keep(speakers)
    music = speakers:GetChild("Music"):Get(Client.Engine.SoundSource)
    effects = speakers:GetChild("Effects"):Get(Client.Engine.SoundSource)
    apply("Music")
    apply("Sound")
end

--- Tells whether "Music" or "Sound" is on.
function Sounds.isOn(switch) return Preferences.GetInt(switch, 1) == 1 end

function Sounds.switch(switch, on)
    Preferences.SetInt(switch, on and 1 or 0)
    Preferences.Save()
    apply(switch)
end

function Sounds.play(name) effects:PlayOneShot(Assets.get("common/sounds/" .. name .. ".wav")) end

--- Goes over to a piece of common/music.
function Sounds.playMusic(name)
    local path = "common/music/" .. name .. ".wav"
    if wanted == path then
        return
    end
    wanted = path
    AssetLoader.LoadAssetAsync(path, nil, function(clip)
        if wanted == path then
            music.Clip = clip
            music:Play()
        end
    end)
end

return Sounds
