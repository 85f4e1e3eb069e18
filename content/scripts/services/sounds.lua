-- Music and the sounds of the screens. The player's switches set the mixer's volumes, which hold for the mini-games too.
local MusicController, SoundEngine = Client.War.Script.MusicController, Client.War.Script.SoundEngine
local Engine = Client.Engine
local Names = require "names"
local Preferences = Engine.Preferences

local Sounds = {}

-- The numbers are those of art/sound/sounds.csv.
local MUSIC = {
    lobby = 1, play = 2, battle = 3, boss = 4, circus = 5, kitchen = 6, night = 7, parade = 8, puzzle = 9,
    race = 10, rally = 11, riddle = 12, seaside = 13, skirmish = 14, snow = 15, tension = 16, workshop = 17,
    beach = 18, build = 19, canyon = 20, islands = 21, playroom = 22, ring = 23, theatre = 24,
}
local BUTTONS = { press = 300001, tab = 300002, open = 300003, close = 300004 }
local RESULTS = { ["level-won"] = 300005, ["level-lost"] = 300006 }
local GROUPS = { Music = { 3 }, Sound = { 1, 2 } } -- of the mixer: 1 buttons, 2 effects, 3 music

local function apply(switch)
    for _, group in ipairs(GROUPS[switch]) do
        SoundEngine.SetMute(group, not Sounds.isOn(switch))
    end
end

function Sounds.start()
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

function Sounds.play(name)
    if BUTTONS[name] then
        MusicController.SetUISound(BUTTONS[name])
    else
        MusicController.PlayFxAudio(RESULTS[name], false, false) -- goes on while buttons sound
    end
end

--- Lets the effects of a game wait while it is paused, or go on.
function Sounds.hold(on) MusicController.mixer:FindGroups("Master/SFX")[0].IsHeld = on end

--- Goes over to a piece of common/music.
function Sounds.playMusic(name)
    if name and not MUSIC[name] then
        Engine.Log.Error(string.format("There is no tune \"%s\"%s", name, Names.guess(name, MUSIC)))
    end
    MusicController.AS.Mute = false
    MusicController.SetBackgroundMusic(MUSIC[name] or MUSIC.play, true, true, nil)
end

--- Silences the music where a game plays its own.
function Sounds.giveWay()
    local own = MusicController.AS
    for _, source in pairs(Engine.Scene.FindAll(Engine.SoundSource)) do
        if source ~= own and source.IsPlaying and source.Clip and source.Group and source.Group.Path == own.Group.Path then
            own.Mute = true
        end
    end
end

return Sounds
