package com.malvora.vixo;

import android.content.Context;
import android.net.ConnectivityManager;
import android.net.NetworkCapabilities;
import android.net.wifi.WifiManager;
import android.os.Build;
import android.telephony.SignalStrength;
import android.telephony.TelephonyManager;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.util.function.Supplier;

/** Tells support how well the phone was connected when something failed. All strengths are in dBm. */
@CapacitorPlugin(name = "com.malvora.signal_strength")
public class SignalStrengthPlugin extends Plugin {

    private static final int MIN_WIFI = -100;
    private static final int MAX_WIFI = -55;
    private static final int MIN_CELLULAR = -140;
    private static final int MAX_CELLULAR = -44;

    @PluginMethod
    public void getSignalStrength(PluginCall call) {
        Context context = getContext().getApplicationContext();
        JSObject signal = new JSObject();
        signal.put("connectionType", read("none", () -> connectionType(context)));
        signal.put("wifi", read(MIN_WIFI, () -> context.getSystemService(WifiManager.class).getConnectionInfo().getRssi()));
        signal.put("minWiFiSignal", MIN_WIFI);
        signal.put("maxWiFiSignal", MAX_WIFI);
        signal.put("cellular", read(MIN_CELLULAR, () -> cellular(context)));
        signal.put("minCellularSignal", MIN_CELLULAR);
        signal.put("maxCellularSignalKey", MAX_CELLULAR);
        signal.put("carrier", read("", () -> context.getSystemService(TelephonyManager.class).getNetworkOperatorName()));
        call.resolve(signal);
    }

    /** A tablet without a mobile radio answers some questions with an exception, which would end the app. */
    private static <Value> Value read(Value nothing, Supplier<Value> question) {
        try {
            return question.get();
        } catch (RuntimeException exception) {
            return nothing;
        }
    }

    private static String connectionType(Context context) {
        ConnectivityManager connectivity = context.getSystemService(ConnectivityManager.class);
        NetworkCapabilities network = connectivity.getNetworkCapabilities(connectivity.getActiveNetwork());
        if (network == null) return "none";
        if (network.hasTransport(NetworkCapabilities.TRANSPORT_WIFI)) return "wifi";
        return network.hasTransport(NetworkCapabilities.TRANSPORT_CELLULAR) ? "cellular" : "none";
    }

    /** Older phones tell only those whom the customer has allowed to know where they are. */
    private static int cellular(Context context) {
        if (Build.VERSION.SDK_INT < Build.VERSION_CODES.Q) return MIN_CELLULAR;
        SignalStrength strength = context.getSystemService(TelephonyManager.class).getSignalStrength();
        return strength.getCellSignalStrengths().get(0).getDbm();
    }
}
