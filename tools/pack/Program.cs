using Pack;

if (args.Length < 2)
{
    Console.WriteLine("""
        pack RESULT FOLDER...
          Turns folders made like content/ into one folder that the client reads. Redoes only what changed.
        """);
    return 2;
}

var packer = new Packer(args[0], args[1..]);
packer.Run();
foreach (var error in packer.Errors)
    Console.Error.WriteLine(error);
return packer.Errors.Count == 0 ? 0 : 1;
