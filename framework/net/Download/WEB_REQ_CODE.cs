namespace War.Base;

/// <summary>What a download ends with.</summary>
public enum WEB_REQ_CODE
{
    NotSupportRedirection = -10,
    Exception = -9,
    ThreadStop = -8,
    HttpError = -7,
    TaskCanceled = -6,
    SystemError = -5,
    ConnectFailure = -4,
    HeadError = -3,
    NotSupportGzip = -2,
    Success = 0,
    Chunked = 1,
}

public static class WEB_REQ_CODE_DESC
{
    public static string GetCodeDesc(int code) => (WEB_REQ_CODE)code switch
    {
        WEB_REQ_CODE.Success => "操作成功",
        WEB_REQ_CODE.NotSupportGzip => "不支持GZip模式",
        WEB_REQ_CODE.HeadError => "头部数据解析失败",
        WEB_REQ_CODE.ConnectFailure => "连接失败",
        WEB_REQ_CODE.SystemError => "系统错误",
        WEB_REQ_CODE.TaskCanceled => "任务取消",
        WEB_REQ_CODE.HttpError => "HTTP返回了错误状态码",
        WEB_REQ_CODE.ThreadStop => "线程中止",
        WEB_REQ_CODE.Exception => "异常",
        WEB_REQ_CODE.NotSupportRedirection => "不支持跳转",
        _ => "",
    };
}
