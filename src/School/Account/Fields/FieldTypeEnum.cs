namespace Zorvishek.School.Account;

/// <summary>What a field asks for. The names are sent.</summary>
public enum FieldTypeEnum
{
    message,
    name,
    surname,
    patronymic,
    email,
    password,
    phone,
    region,
}

/// <summary>What a form is for. The names are sent.</summary>
public enum MethodEnum
{
    /// <summary>A signed-in parent changes the account.</summary>
    edit,
    auth,
    registr,
}
