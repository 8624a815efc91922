package com.malvora.vixo;

import android.content.Intent;
import com.capacitorjs.plugins.pushnotifications.MessagingService;

/** Firebase shows only push messages with a notification part. The messaging service sends its texts as data. */
public class PushService extends MessagingService {

    @Override
    public void handleIntent(Intent push) {
        String body = push.getStringExtra("body");
        // Without a text it is meant for the app alone.
        if (body != null && !body.isEmpty() && !push.hasExtra("gcm.n.e")) {
            push.putExtra("gcm.n.e", "1");
            push.putExtra("gcm.n.title", push.getStringExtra("title"));
            push.putExtra("gcm.n.body", body);
        }
        super.handleIntent(push);
    }
}
