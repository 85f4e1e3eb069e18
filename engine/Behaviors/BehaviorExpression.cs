using System.Globalization;
using System.Linq.Expressions;
using System.Reflection;
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>
/// A call of an agent's method, or a comparison: <c>GetPercentHP(false) &lt; 30</c>. Names without brackets are values of an
/// enumeration, as the other side or the parameter wants them; <c>value</c> is what came with the event.
/// </summary>
internal sealed partial class BehaviorExpression(string text, Type agentType)
{
    private readonly ParameterExpression agent = Expression.Parameter(typeof(object));
    private readonly ParameterExpression value = Expression.Parameter(typeof(long));
    private readonly string[] tokens = [.. Tokens().Matches(text).Select(static token => token.Value)];
    private int next;

    private string Token => next < tokens.Length ? tokens[next] : "";

    public Func<object, long, BehaviorStatus> Compile()
    {
        var left = ReadTerm();
        var result = left.Type == null ? throw new FormatException($"\"{text}\" calls nothing and compares nothing") : left.Make(left.Type);
        if (Token != "")
            result = Compare(left, Take(), ReadTerm());
        if (Token != "")
            throw new FormatException($"has \"{Token}\" too much");

        var status = result.Type == typeof(BehaviorStatus) ? result
            : result.Type == typeof(bool) ? Expression.Condition(result, Expression.Constant(BehaviorStatus.Success), Expression.Constant(BehaviorStatus.Failure))
            : Expression.Block(result, Expression.Constant(BehaviorStatus.Success));
        return Expression.Lambda<Func<object, long, BehaviorStatus>>(status, agent, value).Compile();
    }

    private static Expression Compare(Term left, string comparison, Term right)
    {
        var type = left.Type ?? right.Type ?? typeof(double);
        var (first, second) = (left.Make(type), right.Make(type));
        if (type.IsEnum)
            (first, second) = (Expression.Convert(first, typeof(long)), Expression.Convert(second, typeof(long)));
        if (type == typeof(bool) || type == typeof(string))
            comparison = comparison is "==" or "!=" ? comparison : "";
        return comparison switch
        {
            "<" => Expression.LessThan(first, second),
            "<=" => Expression.LessThanOrEqual(first, second),
            ">" => Expression.GreaterThan(first, second),
            ">=" => Expression.GreaterThanOrEqual(first, second),
            "==" => Expression.Equal(first, second),
            "!=" => Expression.NotEqual(first, second),
            _ => throw new FormatException($"has \"{comparison}\" where nothing more is expected"),
        };
    }

    private string Take() => next < tokens.Length ? tokens[next++] : throw new FormatException("ends too early");

    private Term ReadTerm()
    {
        var token = Take();
        if (double.TryParse(token, CultureInfo.InvariantCulture, out var number))
            return new Term(null, type => Number(number, type));
        if (token[0] == '"')
            return new Term(typeof(string), _ => Expression.Constant(token[1..^1]));
        if (token is "true" or "false")
            return new Term(typeof(bool), _ => Expression.Constant(token == "true"));
        if (token == "value")
            return new Term(typeof(long), type => Expression.Convert(value, type));
        if (!char.IsLetter(token[0]))
            throw new FormatException($"has an unexpected \"{token}\"");
        return Token == "(" ? ReadCall(token) : new Term(null, type => ValueOf(token, type));
    }

    private Term ReadCall(string name)
    {
        var method = agentType.GetMethods().FirstOrDefault(method => method.Name == name && !method.IsGenericMethod)
            ?? throw new FormatException($"calls {name}, which {agentType.Name} hasn't");
        var arguments = new List<Expression>();
        var parameters = method.GetParameters();
        Take();
        while (Token != ")")
        {
            if (arguments.Count == parameters.Length)
                throw new FormatException($"gives {name} more than {parameters.Length} values");

            arguments.Add(Fit(ReadTerm(), parameters[arguments.Count]));
            if (Token != ")" && Take() != ",")
                throw new FormatException($"has no \",\" between the values of {name}");
        }

        Take();
        while (arguments.Count < parameters.Length && parameters[arguments.Count] is { HasDefaultValue: true } left)
            arguments.Add(Expression.Constant(left.DefaultValue, left.ParameterType));
        if (arguments.Count < parameters.Length)
            throw new FormatException($"gives {name} {arguments.Count} values of {parameters.Length}");

        var call = Expression.Call(Expression.Convert(agent, agentType), method, arguments);
        return new Term(method.ReturnType, type => type == method.ReturnType ? call : Expression.Convert(call, type));
    }

    private static Expression Fit(Term term, ParameterInfo parameter)
    {
        try
        {
            var made = term.Make(parameter.ParameterType);
            return made.Type == parameter.ParameterType ? made : Expression.Convert(made, parameter.ParameterType);
        }
        catch (InvalidOperationException) // there is no such conversion
        {
            throw new FormatException($"gives \"{parameter.Name}\" something else than {parameter.ParameterType.Name}");
        }
    }

    private static ConstantExpression Number(double number, Type type)
    {
        try
        {
            return Expression.Constant(type.IsEnum ? Enum.ToObject(type, (long)number) : Convert.ChangeType(number, type, CultureInfo.InvariantCulture), type);
        }
        catch (Exception error) when (error is OverflowException or InvalidCastException)
        {
            throw new FormatException($"has {number}, which is no {type.Name}");
        }
    }

    /// <summary>A value of an enumeration, or several with "|" between them.</summary>
    private static ConstantExpression ValueOf(string names, Type type)
    {
        if (!type.IsEnum || !Enum.TryParse(type, names.Replace('|', ','), out var found))
            throw new FormatException($"has \"{names}\", which is no {type.Name}");
        return Expression.Constant(found, type);
    }

    [GeneratedRegex("""-?\d+(\.\d+)?|"[^"]*"|\w+(\|\w+)*|[<>=!]=|\S""")]
    private static partial Regex Tokens();

    /// <param name="Type">Null if it takes that of the other side.</param>
    private sealed record Term(Type? Type, Func<Type, Expression> Make);
}
