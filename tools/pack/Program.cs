using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;
using Pack;
using Pack.Bundles;
using Pack.Pictures;
using War.Base;

if (args is ["--sheet", var picture, var folder])
{
    Sheet.Save(picture, folder);
    return 0;
}

using var key = args is ["--key", _, ..] ? ECDsa.Create() : null;
try
{
    if (key != null)
    {
        key.ImportFromPem(File.ReadAllText(args[1]));
        args = args[2..];
    }

    if (args is ["--news", var news, ..] && args.Length <= 3 && key != null)
    {
        var information = JsonNode.Parse(File.ReadAllText(news))!.AsObject();
        if (args.Length == 3)
            NewClient.Announce(args[2], information, key);
        information[PackageNews.Signature] = PackageNews.Sign(JsonTable.Parse(information.ToJsonString())!, key);
        SafeFile.Write(news, Encoding.UTF8.GetBytes(information.ToJsonString(new JsonSerializerOptions { WriteIndented = true })));
        return 0;
    }
}
catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException or CryptographicException or JsonException)
{
    Console.Error.WriteLine($"It can't be signed: {error.Message}");
    return 1;
}

if (args is ["--package", var package, var content, var platform])
{
    StoredPackage.Write(package, content, key, Enum.Parse<Platform>(platform));
    return 0;
}

if (args.Length < 2 || args[0].StartsWith('-'))
{
    Console.WriteLine("""
        pack RESULT FOLDER...
          turns folders made like content/ into one that the engine reads, and that into RESULT.package, the bundles with
          which the client is installed; redoes only what changed. If client/builtin/bconfig.data has them stored in
          another form, RESULT.server has them as servers offer them
        pack --key FILE RESULT FOLDER...
          also signs the bundles with the private key in that file, so that clients with its other half take updates from nobody else
        pack --key FILE --news UPDATE.JSON [ARCHIVE]
          signs what a server says there of newer clients, as "downdload_url"; with the archive that lies there, it also
          signs that, in a file to lie beside it, and notes the sums of its parts, so that clients can fetch it themselves
        pack --package PACKAGE RESULT PLATFORM
          makes only the bundles, of what is packed already, for another platform, as Windows
        pack --sheet PICTURE FOLDER
          draws all SVG files of a folder onto one PNG, to be judged large and small, on dark and on light
        """);
    return 2;
}

var packer = new Packer(args[0], args[1..]);
IEnumerable<string> missing;
try
{
    using var progress = new Progress();
    using var alone = SafeFile.Lock(Path.TrimEndingDirectorySeparator(args[0]), TimeSpan.FromMinutes(10));
    packer.Advanced += percent => progress.Percent = percent;
    packer.Run();
    missing = StoredPackage.Write(args[0] + ".package", args[0], key, Device.Platform);
}
catch (Exception error) when (error is IOException or UnauthorizedAccessException or CryptographicException)
{
    Console.Error.WriteLine($"The content can't be packed: {error.Message}");
    return 1;
}

// What is named and missing is told, but the rest can be played. After errors, it would be all that couldn't be made.
foreach (var error in packer.Errors.Count > 0 ? packer.Errors : missing)
    Console.Error.WriteLine(error);
return packer.Errors.Count == 0 ? 0 : 1;
