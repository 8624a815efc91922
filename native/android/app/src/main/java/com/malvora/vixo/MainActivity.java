package com.malvora.vixo;

import android.content.Intent;
import android.os.Bundle;
import android.webkit.RenderProcessGoneDetail;
import android.webkit.WebView;
import com.getcapacitor.BridgeActivity;
import com.getcapacitor.WebViewListener;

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
        getBridge().addWebViewListener(new WebViewListener() {
            /** Where Android needs the page's memory, the app begins anew. Else it would end, and a paid chat go on without it. */
            @Override
            public boolean onRenderProcessGone(WebView webView, RenderProcessGoneDetail detail) {
                if (detail.didCrash()) return false;
                recreate();
                return true;
            }
        });
    }

    /** Android then hands over once more the link or the push message that had started the app. */
    private boolean isBroughtBack(Bundle savedInstanceState) {
        return savedInstanceState != null || (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
    }
}
