package com.malvora.vixo;

import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    public void onCreate(Bundle savedInstanceState) {
        registerPlugin(SignalStrengthPlugin.class);
        registerPlugin(BatterySaverPlugin.class);
        super.onCreate(savedInstanceState);
        // Texts keep their size, whatever the phone's font size is.
        getBridge().getWebView().getSettings().setTextZoom(100);
    }
}
