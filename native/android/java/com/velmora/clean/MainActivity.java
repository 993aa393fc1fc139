package com.velmora.clean;

import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        registerPlugin(AppPackagesPlugin.class);
        super.onCreate(savedInstanceState);
    }
}
