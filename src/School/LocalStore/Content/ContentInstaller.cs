using Autofac;
using Zorvishek.Engine.Storage;
using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

public sealed class ContentInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Register(_ => new RecordClasses(typeof(ContentInstaller).Assembly)).SingleInstance();
        builder.RegisterType<RecordCodec>().SingleInstance();
        builder.Register(services => new SoundFiles(services.Resolve<DataFolder>().At("Sounds"))).SingleInstance();
        builder.RegisterType<ContentFolder>().SingleInstance();
        builder.RegisterType<ContentSaveLoader>().AsSelf().As<ISaveLoader>().As<IContentLoader>().SingleInstance();
        builder.RegisterType<ContentDataRepository>().SingleInstance();
    }
}
