package com.malvora.vixo;

import android.content.Intent;
import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    public void onCreate(Bundle savedInstanceState) {
        if (isBroughtBack(savedInstanceState)) setIntent(new Intent(Intent.ACTION_MAIN));
        registerPlugin(SignalStrengthPlugin.class);
        registerPlugin(BatterySaverPlugin.class);
        super.onCreate(savedInstanceState);
    }

    /** Not called while the phone's web view is being updated: then there is none. */
    @Override
    protected void load() {
        super.load();
        // Texts keep their size, whatever the phone's font size is.
        getBridge().getWebView().getSettings().setTextZoom(100);
    }

    /** Android then hands over once more the link or the push message that had started the app. */
    private boolean isBroughtBack(Bundle savedInstanceState) {
        return savedInstanceState != null || (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
    }
}
