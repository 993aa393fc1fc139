package com.velmora.clean;

import android.os.Build;
import android.os.Bundle;
import android.view.View;
import androidx.core.graphics.Insets;
import androidx.core.view.ViewCompat;
import androidx.core.view.WindowInsetsCompat;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        registerPlugin(AlbumPlugin.class);
        registerPlugin(AppPackagesPlugin.class);
        registerPlugin(PaymentPlugin.class);
        registerPlugin(WifiPlugin.class);
        super.onCreate(savedInstanceState);
        if (Build.VERSION.SDK_INT >= 35) makeRoomForKeyboard();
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
