package com.velmora.clean;

import android.os.Build;
import android.os.Bundle;
import android.view.View;
import android.webkit.WebResourceRequest;
import android.webkit.WebResourceResponse;
import android.webkit.WebView;
import androidx.core.graphics.Insets;
import androidx.core.view.ViewCompat;
import androidx.core.view.WindowInsetsCompat;
import com.getcapacitor.BridgeActivity;
import com.getcapacitor.BridgeWebViewClient;
import java.util.HashMap;
import java.util.Map;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        registerPlugin(AlbumPlugin.class);
        registerPlugin(AppPackagesPlugin.class);
        registerPlugin(PaymentPlugin.class);
        registerPlugin(WifiPlugin.class);
        super.onCreate(savedInstanceState);
        // Without a web view there is none.
        if (bridge != null) bridge.setWebViewClient(newClient());
        if (Build.VERSION.SDK_INT >= 35) makeRoomForKeyboard();
    }

    /**
     * Files of the phone and answers of other servers come from under the app's own address. Opened as a page, they may
     * do nothing there.
     */
    private BridgeWebViewClient newClient() {
        return new BridgeWebViewClient(bridge) {
            @Override
            public WebResourceResponse shouldInterceptRequest(WebView view, WebResourceRequest request) {
                WebResourceResponse response = super.shouldInterceptRequest(view, request);
                String path = request.getUrl().getPath();
                if (response == null || path == null || !path.startsWith("/_capacitor_")) return response;
                Map<String, String> headers = new HashMap<>();
                if (response.getResponseHeaders() != null) headers.putAll(response.getResponseHeaders());
                headers.put("Content-Security-Policy", "sandbox");
                response.setResponseHeaders(headers);
                return response;
            }
        };
    }

    /** Since Android 15 the system lays the keyboard over the app; earlier versions make the app smaller. */
    private void makeRoomForKeyboard() {
        View content = findViewById(android.R.id.content);
        ViewCompat.setOnApplyWindowInsetsListener(content, (view, insets) -> {
            Insets keyboard = insets.getInsets(WindowInsetsCompat.Type.ime());
            // The web view keeps clear of the system's own bars by itself.
            Insets bars = insets.getInsets(WindowInsetsCompat.Type.systemBars());
            view.setPadding(0, 0, 0, Math.max(0, keyboard.bottom - bars.bottom));
            return insets;
        });
    }
}
