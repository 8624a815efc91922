package com.malvora.vixo;

import android.os.PowerManager;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;

@CapacitorPlugin(name = "BatterySaver")
public class BatterySaverPlugin extends Plugin {

    @PluginMethod
    public void isInSaveMode(PluginCall call) {
        PowerManager power = getContext().getSystemService(PowerManager.class);
        call.resolve(new JSObject().put("value", power.isPowerSaveMode()));
    }
}
