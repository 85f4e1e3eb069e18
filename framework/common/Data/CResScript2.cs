using System.Globalization;
using System.Xml;

namespace War.Common;

/// <summary>A tree of named objects with text properties, read from XML.</summary>
public interface IResScript2
{
    /// <param name="pFileSystem">Null for the files of this computer.</param>
    bool LoadResScript(string strFileName, IExternalFileSystem? pFileSystem);

    IResObject2 GetResObjectRoot();

    string GetLastError();
}

/// <summary>
/// Knows two forms. In plain XML, elements are objects of their names. In the tagged form, the names and numbers of objects
/// stand in attributes, and the document's element only wraps the root.
/// </summary>
internal sealed class CResScript2(uint dwStartID) : IResScript2
{
    private const string IdKey = "_r_nid_";
    private const string NameKey = "_r_nname_";

    private readonly CResObject2 root = new("root", dwStartID);
    private string lastError = "";

    public IResObject2 GetResObjectRoot() => root;

    public string GetLastError() => lastError;

    public bool LoadResScript(string strFileName, IExternalFileSystem? pFileSystem)
    {
        try
        {
            var text = ResScriptCipher.Decrypt(Read(strFileName, pFileSystem ?? new CDefaultFileSystem()))
                ?? throw new DataSetException($"解密文件时发生错误.   file:{strFileName}");
            using var xml = XmlReader.Create(new MemoryStream(text), new XmlReaderSettings { IgnoreWhitespace = true, IgnoreProcessingInstructions = true });
            root.Become(ReadDocument(xml));
            return true;
        }
        catch (Exception error) when (error is DataSetException or XmlException or FormatException or OverflowException)
        {
            lastError = error.Message;
            return false;
        }
    }

    private static byte[] Read(string name, IExternalFileSystem files)
    {
        if (files.ReadAllBytes(name) is { } bytes)
            return bytes;

        var reason = files.GetLastError();
        throw new DataSetException(reason != "" ? reason : $"{name}文件不存在");
    }

    private CResObject2 ReadDocument(XmlReader xml)
    {
        xml.MoveToContent();
        var isTagged = xml.GetAttribute("magic") == "dset1";
        var lastId = isTagged ? ParseId(xml.GetAttribute("maxobjid") ?? "0") : dwStartID;
        if (isTagged && (xml.IsEmptyElement || !xml.Read() || xml.NodeType != XmlNodeType.Element))
            throw new DataSetException("RootElement 结点为null, 脚本文件已经损坏. 如果不是手工编辑文件, 请联系开发人员.");

        var first = isTagged ? ReadTree(xml, TaggedObjects(lastId)) : ReadTree(xml, PlainObjects(lastId));
        while (xml.Read())
        {
            // The rest has to be sound as well.
        }

        return first;
    }

    private static CResObject2 ReadTree(XmlReader xml, Func<XmlReader, CResObject2> make)
    {
        var first = make(xml);
        var open = new Stack<CResObject2>();
        if (!xml.IsEmptyElement)
            open.Push(first);
        while (open.Count > 0 && xml.Read())
        {
            if (xml.NodeType == XmlNodeType.EndElement)
                open.Pop();
            if (xml.NodeType != XmlNodeType.Element)
                continue;

            var child = make(xml);
            open.Peek().Children.Add(child);
            if (!xml.IsEmptyElement)
                open.Push(child);
        }

        return first;
    }

    private static Func<XmlReader, CResObject2> PlainObjects(uint lastId) => xml => WithProperties(new CResObject2(xml.Name, lastId++), xml);

    private static Func<XmlReader, CResObject2> TaggedObjects(uint lastId)
    {
        var known = new HashSet<uint>();
        return xml =>
        {
            var id = ParseId(xml.GetAttribute(IdKey) ?? throw new DataSetException($"{xml.Name}: {IdKey}?"));
            if (!known.Add(id))
                throw new DataSetException($"注册结点时发现重复的ObjID: {id}");
            if (id > lastId)
                throw new DataSetException($"注册结点时ID产生异常,  ObjID: {id}     MaxObjID:{lastId} ");
            return WithProperties(new CResObject2(xml.GetAttribute(NameKey) ?? "", id), xml);
        };
    }

    private static CResObject2 WithProperties(CResObject2 item, XmlReader xml)
    {
        while (xml.MoveToNextAttribute())
            if (xml.Name is not (IdKey or NameKey))
                item.Properties[xml.Name] = xml.Value;
        xml.MoveToElement();
        return item;
    }

    private static uint ParseId(string text) => uint.Parse(text, NumberStyles.None, CultureInfo.InvariantCulture);
}
