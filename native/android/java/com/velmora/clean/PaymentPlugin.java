package com.velmora.clean;

import android.os.Handler;
import android.os.Looper;
import com.alipay.sdk.app.PayTask;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.tencent.mm.opensdk.modelpay.PayReq;
import com.tencent.mm.opensdk.openapi.IWXAPI;
import com.tencent.mm.opensdk.openapi.WXAPIFactory;

/** Pays with WeChat or Alipay. src/platform/payment.ts says what the methods are for. */
@CapacitorPlugin(name = "Payment")
public class PaymentPlugin extends Plugin {

    private static final int PAYER_MISSING = -8;
    private static final int UNKNOWN = -9;

    /** The payment under way. Its result comes to an activity of its own. */
    private static PluginCall waiting;
    private static IWXAPI weixin;

    @PluginMethod
    public void pay(PluginCall call) {
        JSObject order = call.getObject("orderInfo", new JSObject());
        String appId = order.getString("appid", "");
        weixin = WXAPIFactory.createWXAPI(getContext(), appId, true);
        weixin.registerApp(appId);
        if (!weixin.isWXAppInstalled()) {
            call.reject("WeChat is not installed", String.valueOf(PAYER_MISSING));
            return;
        }
        PayReq request = new PayReq();
        request.appId = appId;
        request.partnerId = order.getString("partnerid");
        request.prepayId = order.getString("prepayid");
        request.packageValue = order.getString("package", "Sign=WXPay");
        request.nonceStr = order.getString("noncestr");
        request.timeStamp = order.getString("timestamp");
        request.sign = order.getString("sign");
        waiting = call;
        if (!weixin.sendReq(request)) settle(-1, "WeChat refused the order");
    }

    /** Alipay's own part waits for the result, and pays on a page of the web where the app is missing. */
    @PluginMethod
    public void payByAlipay(PluginCall call) {
        String order = call.getString("orderInfo", "");
        new Thread(() -> {
            String status = new PayTask(getActivity()).payV2(order, true).get("resultStatus");
            if ("9000".equals(status)) call.resolve();
            else call.reject("not paid", status);
        }).start();
    }

    /** Who comes back past WeChat's own button brings no result, and may have paid. */
    @Override
    protected void handleOnResume() {
        PluginCall left = waiting;
        if (left == null) return;
        // A result may be on its way still.
        new Handler(Looper.getMainLooper()).postDelayed(() -> {
            if (waiting == left) settle(UNKNOWN, "no result");
        }, 1000);
    }

    public static IWXAPI weixin() {
        return weixin;
    }

    public static void settle(int code, String reason) {
        if (waiting == null) return;
        if (code == 0) waiting.resolve();
        else waiting.reject(reason == null ? "" : reason, String.valueOf(code));
        waiting = null;
    }
}
