package com.velmora.clean;

import android.content.Context;
import android.content.Intent;
import android.content.pm.PackageInfo;
import android.content.pm.PackageManager;
import android.net.Uri;
import android.os.Build;
import android.provider.Settings;
import androidx.core.content.FileProvider;
import com.getcapacitor.JSArray;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.plugin.WebView;
import java.io.File;
import java.io.IOException;
import java.util.Arrays;

/** Downloads and installs newer versions of the app. src/platform/packages.ts says what each method is for. */
@CapacitorPlugin(name = "AppPackages")
public class AppPackagesPlugin extends Plugin {

    private File folder(String name) {
        File folder = new File(getContext().getFilesDir(), name);
        folder.mkdirs();
        return folder;
    }

    private File packageFile(PluginCall call) {
        return new File(folder("packages"), new File(call.getString("name", "")).getName());
    }

    @PluginMethod
    public void download(PluginCall call) {
        File file = packageFile(call);
        // A thread of its own: the one that runs plug-in calls has others waiting.
        new Thread(() -> {
            try {
                int status = Packages.download(call.getString("url"), file, call.getInt("timeout", 0), (loaded, total) -> {
                    JSObject progress = new JSObject();
                    progress.put("name", file.getName());
                    progress.put("loaded", loaded);
                    progress.put("total", total);
                    notifyListeners("progress", progress);
                });
                JSObject result = new JSObject();
                result.put("status", status);
                result.put("size", file.length());
                result.put("path", file.getPath());
                call.resolve(result);
            } catch (Exception failure) {
                call.reject(failure.toString());
            }
        }).start();
    }

    @PluginMethod
    public void remove(PluginCall call) {
        packageFile(call).delete();
        call.resolve();
    }

    @PluginMethod
    public void list(PluginCall call) {
        JSObject result = new JSObject();
        result.put("names", JSArray.from(folder("packages").list()));
        call.resolve(result);
    }

    @PluginMethod
    public void installWeb(PluginCall call) {
        File versions = folder("web");
        File running = new File(bridge.getServerBasePath());
        File fresh = new File(versions, String.valueOf(System.currentTimeMillis()));
        try {
            // The running app still loads its pages from the folder that it was started from.
            for (File old : versions.listFiles()) if (!old.equals(running)) Packages.delete(old);
            Packages.unpack(packageFile(call), fresh);
            JSObject build = new JSObject(Packages.text(new File(fresh, "build.json")));
            if (build.getInteger("versionCode", 0) <= call.getInt("newerThan", 0)) throw new IOException("not newer");
            getContext()
                .getSharedPreferences(WebView.WEBVIEW_PREFS_NAME, Context.MODE_PRIVATE)
                .edit()
                .putString(WebView.CAP_SERVER_PATH, fresh.getPath())
                .commit();
            call.resolve(build);
        } catch (Exception failure) {
            Packages.delete(fresh);
            call.reject(failure.toString());
        }
    }

    @PluginMethod
    public void installApp(PluginCall call) {
        File file = packageFile(call);
        try {
            PackageManager manager = getContext().getPackageManager();
            String id = getContext().getPackageName();
            PackageInfo mine = manager.getPackageInfo(id, PackageManager.GET_SIGNATURES);
            PackageInfo offered = manager.getPackageArchiveInfo(file.getPath(), PackageManager.GET_SIGNATURES);
            // The system would install another app's package beside this one.
            if (offered == null || !id.equals(offered.packageName)) throw new IOException("not a package of this app");
            if (offered.signatures != null && !Arrays.equals(offered.signatures, mine.signatures)) {
                throw new IOException("another signature than the installed app's");
            }
            Uri uri = FileProvider.getUriForFile(getContext(), id + ".fileprovider", file);
            Intent install = new Intent(Intent.ACTION_VIEW);
            install.setDataAndType(uri, "application/vnd.android.package-archive");
            install.addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION);
            getActivity().startActivity(install);
            call.resolve();
        } catch (Exception failure) {
            call.reject(failure.toString());
        }
    }

    @PluginMethod
    public void canInstall(PluginCall call) {
        JSObject result = new JSObject();
        result.put("granted", Build.VERSION.SDK_INT < 26 || getContext().getPackageManager().canRequestPackageInstalls());
        call.resolve(result);
    }

    @PluginMethod
    public void allowInstall(PluginCall call) {
        Uri app = Uri.parse("package:" + getContext().getPackageName());
        try {
            getActivity().startActivity(new Intent(Settings.ACTION_MANAGE_UNKNOWN_APP_SOURCES, app));
            call.resolve();
        } catch (Exception failure) {
            call.reject(failure.toString());
        }
    }

    @PluginMethod
    public void restart(PluginCall call) {
        getContext().startActivity(Intent.makeRestartActivityTask(getActivity().getComponentName()));
        Runtime.getRuntime().exit(0);
    }
}
