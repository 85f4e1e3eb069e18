local E = Client.Engine
local clip = E.AnimationClip() clip.Loop = true clip.Length = 1e-3
local call = E.AnimationEvent() call.Method = "Nothing" clip.Events:Add(call)
local animation = E.Scene.Create("a"):Add(E.Animation) animation.Clips:Add(clip) animation.Speed = 1e30
animation:Play()
