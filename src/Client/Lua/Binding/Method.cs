using System.Reflection;
using System.Runtime.CompilerServices;
using KeraLua;
using LuaStack = KeraLua.Lua;

namespace Mox.Lua.Binding;

using Expression = System.Linq.Expressions.Expression;

/// <summary>A method of the client that scripts can call, with all its overloads ("forms"). The arguments decide which of them is called.</summary>
sealed class Method
{
    readonly string name;
    readonly bool isStatic, firstIsPreferred;
    readonly Form[] forms;

    public Method(string name, IEnumerable<MethodBase> methods, string? preferred)
    {
        this.name = name;
        forms = [.. methods.SelectMany(Form.AllOf)];
        if (preferred != null)
        {
            forms = [.. forms.OrderByDescending(f => f.Inputs.Length > 0 && f.Inputs[0].ParameterType.Name == preferred)];
            firstIsPreferred = true;
        }
        isStatic = forms[0].IsStatic;
    }

    /// <summary>Calls the method with the arguments on the stack. Leaves true and the results on the stack, and returns how many values these are.</summary>
    public int Call(ScriptState state, LuaStack l)
    {
        object? target = null;
        if (!isStatic)
        {
            if (l.Type(1) != LuaType.UserData) throw new ArgumentException($"'{name}' needs its object: write object:{name}(…)");
            target = state.Objects.Living(l, 1);
        }
        var first = isStatic ? 1 : 2;
        var count = l.GetTop() - first + 1;
        var form = Choose(state, l, first, count);
        var room = new Room();
        var args = form.Length <= Room.Length ? room[..form.Length] : new object?[form.Length];
        form.Read(state, l, first, count, args);
        if (form.Answers?.Function is { } answers)
        {
            l.PushBoolean(true);
            answers(l, target, args);
            return 2;
        }
        var result = form.Invoke(target, args);

        l.SetTop(0);
        l.PushBoolean(true);
        if (form.Returns) state.Push(l, result);
        foreach (var i in form.Outputs) state.Push(l, args[i]);
        return l.GetTop();
    }

    Form Choose(ScriptState state, LuaStack l, int first, int count)
    {
        Form? best = null;
        var bestFit = Parameter.No;
        foreach (var form in forms)
        {
            var fit = form.Fit(state, l, first, count);
            if (fit >= 0 && firstIsPreferred && form == forms[0]) return form;
            if (fit > bestFit) (best, bestFit) = (form, fit);
        }
        return best ?? throw new ArgumentException(forms.Length == 1
            ? $"{name}{forms[0]} can't take ({Given(state, l, first, count)})"
            : $"none of {string.Join(", ", forms.Select(f => name + f))} takes ({Given(state, l, first, count)})");
    }

    static string Given(ScriptState state, LuaStack l, int first, int count) =>
        string.Join(", ", Enumerable.Range(first, count).Select(i => state.KindAt(l, i)));

    /// <summary>Room for up to eight arguments, which is enough for most calls, so that these need no array.</summary>
    [InlineArray(Length)]
    struct Room
    {
        public const int Length = 8;
        object? first;
    }

    /// <summary>Calls a method, and leaves its result on the stack.</summary>
    delegate void Answer(LuaStack l, object? target, Span<object?> args);

    sealed class Form
    {
        readonly MethodBase method;
        readonly MethodInvoker? invoker;
        readonly ConstructorInvoker? constructor;
        readonly Parameter[] parameters;
        readonly ParameterInfo[] all;
        /// <summary>For a method with a variable number of arguments: the type of these arguments.</summary>
        readonly Parameter? rest;

        /// <summary>A method with a variable number of arguments has two forms: scripts can pass them as a list, or one by one.</summary>
        public static Form[] AllOf(MethodBase method) =>
            method.GetParameters() is [.., var last] && last.IsDefined(typeof(ParamArrayAttribute))
                ? [new(method, spread: false), new(method, spread: true)]
                : [new(method, spread: false)];

        Form(MethodBase method, bool spread)
        {
            this.method = method;
            if (method is ConstructorInfo c) constructor = ConstructorInvoker.Create(c);
            else invoker = MethodInvoker.Create(method);
            all = method.GetParameters();
            if (spread) rest = Parameter.Of(all[^1].ParameterType.GetElementType()!);
            Inputs = [.. all.SkipLast(spread ? 1 : 0).Where(p => !p.IsOut)];
            parameters = [.. Inputs.Select(p => Parameter.Of(p.ParameterType))];
            Outputs = [.. all.Where(p => p.ParameterType.IsByRef && !p.IsIn).Select(p => p.Position)];
            Answers = Compile();
        }

        /// <summary>
        /// Calls a method that returns a number or a flag; null for other methods. Unlike <see cref="Invoke"/> it
        /// allocates no object for the result, since scripts call such methods in every frame.
        /// </summary>
        public Compiled<Answer>? Answers { get; }

        Compiled<Answer>? Compile()
        {
            // A struct's method isn't compiled: it may change the struct, and would only change a copy.
            if (method is not MethodInfo { DeclaringType: { } owner } asked || !asked.IsStatic && owner.IsValueType || Members.PushOf(asked.ReturnType) is not { } push
                || Array.Exists(all, p => p.ParameterType.IsByRef || p.ParameterType.IsByRefLike)) return null;
            return new(() =>
            {
                var (stack, target, args) = (Expression.Parameter(typeof(LuaStack)), Expression.Parameter(typeof(object)), Expression.Parameter(typeof(Span<object?>)));
                var given = all.Select(p => Expression.Call(typeof(Form), nameof(At), [p.ParameterType], args, Expression.Constant(p.Position)));
                var call = Expression.Call(asked.IsStatic ? null : Expression.Convert(target, owner), asked, given);
                return Expression.Lambda<Answer>(Members.Pushed(push, stack, call), stack, target, args).Compile();
            });
        }

        static T At<T>(Span<object?> args, int index) => args[index] is { } value ? (T)value : default!;

        public ParameterInfo[] Inputs { get; }
        /// <summary>The positions of out and ref parameters. Scripts get the values of these after the method's result.</summary>
        public int[] Outputs { get; }
        public int Length => all.Length;
        public bool IsStatic => method.IsStatic || method is ConstructorInfo;
        public bool Returns => method is ConstructorInfo || ((MethodInfo)method).ReturnType != typeof(void);

        /// <summary>How well the values on the stack fit this form; negative if they don't. A missing value counts as nil, as in scripts.</summary>
        public int Fit(ScriptState state, LuaStack l, int first, int count)
        {
            for (var i = parameters.Length; i < count; i++)
                if (rest == null || rest.Fit(state, l, first + i) < 0) return -1;
            var sum = 0;
            for (var i = 0; i < parameters.Length; i++)
            {
                if (i >= count && Inputs[i].IsOptional) continue;
                var fit = parameters[i].Fit(state, l, first + i);
                if (fit < 0 || i >= count && fit == Parameter.Barely) return -1;
                sum += i < count ? fit + 1 : 0;
            }
            return count == parameters.Length ? sum + 1 : sum;
        }

        public void Read(ScriptState state, LuaStack l, int first, int count, Span<object?> args)
        {
            for (var i = 0; i < Inputs.Length; i++)
            {
                var isLeftOut = i >= count && Inputs[i].IsOptional;
                args[Inputs[i].Position] = isLeftOut ? Default(Inputs[i]) : parameters[i].Read(state, l, first + i);
            }
            if (rest == null) return;
            var values = Array.CreateInstanceFromArrayType(all[^1].ParameterType, Math.Max(0, count - Inputs.Length));
            for (var i = 0; i < values.Length; i++) values.SetValue(rest.Read(state, l, first + Inputs.Length + i), i);
            args[^1] = values;
        }

        static object? Default(ParameterInfo p) =>
            p.DefaultValue ?? (p.ParameterType.IsValueType ? Activator.CreateInstance(p.ParameterType) : null);

        public object? Invoke(object? target, Span<object?> args) => constructor != null ? constructor.Invoke(args) : invoker!.Invoke(target, args);

        public override string ToString() => $"({string.Join(", ", parameters.Select(p => p.ToString()))}{(rest == null ? "" : "…")})";
    }
}
