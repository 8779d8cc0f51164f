using Autofac;

namespace Zorvishek.School.Editor;

/// <summary>The first page of something that staff work on.</summary>
public sealed record FirstPage(AdminMenuCategoryType Type, IBaseView View);

public static class EditorPages
{
    /// <summary>Makes a page with the editor. Others reach it by its class.</summary>
    public static void RegisterPage<TPage>(this ContainerBuilder builder)
        where TPage : IBaseView => builder.RegisterType<TPage>().AsSelf().AsImplementedInterfaces().SingleInstance();

    /// <summary>The same for a page that the menu opens, or the choice behind "Добавление контента".</summary>
    public static void RegisterPage<TPage>(this ContainerBuilder builder, AdminMenuCategoryType type)
        where TPage : IBaseView
    {
        builder.RegisterPage<TPage>();
        builder.Register(services => new FirstPage(type, services.Resolve<TPage>())).SingleInstance();
    }
}
