package com.malvora.vixo;

import android.content.Context;
import android.net.ConnectivityManager;
import android.net.NetworkCapabilities;
import android.net.wifi.WifiManager;
import android.os.Build;
import android.telephony.CellSignalStrength;
import android.telephony.TelephonyManager;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.util.List;

/** Tells support how well the phone was connected when something failed. All strengths are in dBm. */
@CapacitorPlugin(name = "com.malvora.signal_strength")
public class SignalStrengthPlugin extends Plugin {

    private static final int MIN_WIFI = -100;
    private static final int MAX_WIFI = -55;
    private static final int MIN_CELLULAR = -140;
    private static final int MAX_CELLULAR = -44;

    @PluginMethod
    public void getSignalStrength(PluginCall call) {
        Context context = getContext();
        WifiManager wifi = (WifiManager) context.getApplicationContext().getSystemService(Context.WIFI_SERVICE);
        TelephonyManager telephony = context.getSystemService(TelephonyManager.class);

        JSObject signal = new JSObject();
        signal.put("connectionType", connectionType(context.getSystemService(ConnectivityManager.class)));
        signal.put("wifi", wifi.getConnectionInfo().getRssi());
        signal.put("minWiFiSignal", MIN_WIFI);
        signal.put("maxWiFiSignal", MAX_WIFI);
        signal.put("cellular", cellular(telephony));
        signal.put("minCellularSignal", MIN_CELLULAR);
        signal.put("maxCellularSignalKey", MAX_CELLULAR);
        signal.put("carrier", telephony.getNetworkOperatorName());
        call.resolve(signal);
    }

    private static String connectionType(ConnectivityManager connectivity) {
        NetworkCapabilities network = connectivity.getNetworkCapabilities(connectivity.getActiveNetwork());
        if (network == null) return "none";
        if (network.hasTransport(NetworkCapabilities.TRANSPORT_WIFI)) return "wifi";
        return network.hasTransport(NetworkCapabilities.TRANSPORT_CELLULAR) ? "cellular" : "none";
    }

    /** Older phones tell only those whom the customer has allowed to know where they are. */
    private static int cellular(TelephonyManager telephony) {
        if (Build.VERSION.SDK_INT < Build.VERSION_CODES.Q || telephony.getSignalStrength() == null) return MIN_CELLULAR;
        List<CellSignalStrength> cells = telephony.getSignalStrength().getCellSignalStrengths();
        return cells.isEmpty() ? MIN_CELLULAR : cells.get(0).getDbm();
    }
}
