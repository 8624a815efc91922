package com.malvora.vixo;

import android.app.Activity;
import android.content.Intent;
import android.os.Bundle;

/**
 * What the app's icon starts. Where the app is open, all it does is to bring it back: a new start of MainActivity would close
 * the page of PayPal or of a sign-in above it, from which customers go to look for a code.
 */
public class IconActivity extends Activity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        super.onCreate(savedInstanceState);
        Intent intent = getIntent();
        // A tapped push message comes this way as well, and leads into the app.
        if (isTaskRoot() || intent.hasExtra("google.message_id")) startActivity(new Intent(intent).setClass(this, MainActivity.class));
        finish();
    }
}
