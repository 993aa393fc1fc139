package com.velmora.clean;

import android.graphics.Color;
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
        if (Build.VERSION.SDK_INT >= 35) keepPageClear();
        // The signs in the lower bar are dark, which older versions can't do.
        else if (Build.VERSION.SDK_INT >= 26) getWindow().setNavigationBarColor(Color.WHITE);
    }

    /** Since Android 15 an app lies under the system's bars, the camera's cutout and the keyboard. */
    private void keepPageClear() {
        int covers =
            WindowInsetsCompat.Type.systemBars() | WindowInsetsCompat.Type.displayCutout() | WindowInsetsCompat.Type.ime();
        View content = findViewById(android.R.id.content);
        ViewCompat.setOnApplyWindowInsetsListener(content, (view, insets) -> {
            Insets room = insets.getInsets(covers);
            view.setPadding(room.left, room.top, room.right, room.bottom);
            // The web view would make the same room once more.
            return new WindowInsetsCompat.Builder(insets).setInsets(covers, Insets.NONE).build();
        });
    }
}
