local p = Client.Engine.Scene.Create("t"):Add(Client.Engine.ParticleSystem); p.Rate = Client.Engine.Amount(1e30, 1e30)
