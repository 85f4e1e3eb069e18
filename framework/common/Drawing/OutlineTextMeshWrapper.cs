using System.Numerics;
using Engine;
using War.Common;

namespace War.Render;

/// <summary>
/// A text in the world with an outline: four copies of it lie behind, each moved towards a corner. They are children whose
/// names begin with "@@@@@@".
/// </summary>
public sealed class OutlineTextMeshWrapper : Component
{
    public const int TIMES = 4;
    public const string PREFIX = "@@@@@@";
    public const string FMT = "@@@@@@{0}";

    /// <summary>The text itself, then the copies.</summary>
    public List<TextMesh> m_AllTextMesh = [];
    public Color m_OutlineColor = Color.Black;
    public float m_ChildOffset = 0.01f;

    private const float Behind = 0.001f;

    /// <summary>Changes what <see cref="text"/> tells.</summary>
    public static Func<OutlineTextMeshWrapper, string, string>? outlineTextMeshWrapperGetHandle { get => Now.GetHandle; set => Now.GetHandle = value; }

    /// <summary>Writes the text instead of this class.</summary>
    public static Action<OutlineTextMeshWrapper, string>? outlineTextMeshWrapperSetHandle { get => Now.SetHandle; set => Now.SetHandle = value; }

    public string text
    {
        get
        {
            var written = m_AllTextMesh[0].Content;
            return outlineTextMeshWrapperGetHandle != null ? outlineTextMeshWrapperGetHandle(this, written) : written;
        }

        set
        {
            if (outlineTextMeshWrapperSetHandle != null)
            {
                outlineTextMeshWrapperSetHandle(this, value);
                return;
            }

            var shown = ThaiFontUtility.Adjust(value) ?? "";
            foreach (var mesh in m_AllTextMesh)
                mesh.Content = shown;
        }
    }

    /// <summary>That of the text; the outline keeps its own.</summary>
    public Color color
    {
        get => m_AllTextMesh[0].Color;
        set => m_AllTextMesh[0].Color = value;
    }

    public Color outlineColor
    {
        set
        {
            m_OutlineColor = value;
            for (var i = 0; i < m_AllTextMesh.Count - 1; i++)
            {
                var copy = m_AllTextMesh[i + 1];
                copy.Transform.LocalPosition = new Vector3((i & 1) != 0 ? m_ChildOffset : -m_ChildOffset, (i & 2) != 0 ? m_ChildOffset : -m_ChildOffset, Behind);
                copy.Color = value;
            }
        }
    }

    /// <summary>Finds the texts, unless the template names them.</summary>
    public void Awake()
    {
        if (m_AllTextMesh.Count == 0)
            ReaddMesh([.. Object.FindAll<TextMesh>(In.AllChildren)]);
    }

    /// <summary>Takes the copies among some texts. All but the first go behind the text itself.</summary>
    public void ReaddMesh(TextMesh[] meshSet)
    {
        var own = Get<TextMesh>();
        m_AllTextMesh.Clear();
        m_AllTextMesh.Add(own);
        m_AllTextMesh.AddRange(meshSet.Where(static mesh => mesh.Object.Name.StartsWith(PREFIX, StringComparison.Ordinal)));
        foreach (var mesh in meshSet.Skip(1))
            mesh.SortingOrder = own.SortingOrder - 1;
    }

    protected override void OnCreate() => Awake();

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public Func<OutlineTextMeshWrapper, string, string>? GetHandle;
        public Action<OutlineTextMeshWrapper, string>? SetHandle;
    }
}
