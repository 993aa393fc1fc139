package com.velmora.clean;

import android.content.Context;
import android.net.wifi.WifiInfo;
import android.net.wifi.WifiManager;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;

/** Tells which Wi-Fi network the phone is in. src/platform/wifi.ts asks. */
@CapacitorPlugin(name = "Wifi")
public class WifiPlugin extends Plugin {

    /** What the system says to an app that may not know the place. */
    private static final String HIDDEN_ADDRESS = "02:00:00:00:00:00";

    private WifiInfo connection() {
        WifiManager wifi = (WifiManager) getContext().getApplicationContext().getSystemService(Context.WIFI_SERVICE);
        return wifi.getConnectionInfo();
    }

    private void answer(PluginCall call, String field, String text) {
        JSObject result = new JSObject();
        result.put(field, text);
        call.resolve(result);
    }

    @PluginMethod
    public void getWifiSsid(PluginCall call) {
        String name = connection().getSSID();
        // Names come in quotes; without them it is a word of the system's, such as "unknown".
        boolean isName = name != null && name.startsWith("\"");
        answer(call, "apSsid", isName ? name.substring(1, name.length() - 1) : "");
    }

    @PluginMethod
    public void getWifiBssid(PluginCall call) {
        String address = connection().getBSSID();
        answer(call, "apBssid", address == null || address.equals(HIDDEN_ADDRESS) ? "" : address);
    }
}
