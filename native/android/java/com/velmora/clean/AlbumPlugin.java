package com.velmora.clean;

import android.Manifest;
import android.content.ContentResolver;
import android.content.ContentValues;
import android.net.Uri;
import android.os.Build;
import android.os.Environment;
import android.provider.MediaStore;
import android.util.Base64;
import com.getcapacitor.PermissionState;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.annotation.Permission;
import com.getcapacitor.annotation.PermissionCallback;
import java.io.IOException;
import java.io.OutputStream;

/** Puts pictures into the phone's album. src/platform/media/pictures.ts asks. */
@CapacitorPlugin(
    name = "Album",
    permissions = { @Permission(alias = "album", strings = { Manifest.permission.WRITE_EXTERNAL_STORAGE }) }
)
public class AlbumPlugin extends Plugin {

    /** Since Android 10 an app may add pictures without being permitted to. */
    private boolean mayWrite() {
        return Build.VERSION.SDK_INT >= 29 || getPermissionState("album") == PermissionState.GRANTED;
    }

    @PluginMethod
    public void save(PluginCall call) {
        if (mayWrite()) write(call);
        else requestPermissionForAlias("album", call, "answered");
    }

    @PermissionCallback
    private void answered(PluginCall call) {
        if (mayWrite()) write(call);
        else call.reject("not permitted");
    }

    private void write(PluginCall call) {
        ContentResolver album = getContext().getContentResolver();
        ContentValues picture = new ContentValues();
        picture.put(MediaStore.Images.Media.DISPLAY_NAME, "Velmora" + System.currentTimeMillis());
        picture.put(MediaStore.Images.Media.MIME_TYPE, call.getString("type"));
        if (Build.VERSION.SDK_INT >= 29) {
            picture.put(MediaStore.Images.Media.RELATIVE_PATH, Environment.DIRECTORY_PICTURES + "/Velmora");
        }
        Uri place = null;
        try {
            byte[] content = Base64.decode(call.getString("data", ""), Base64.DEFAULT);
            place = album.insert(MediaStore.Images.Media.EXTERNAL_CONTENT_URI, picture);
            if (place == null) throw new IOException("the album takes no picture");
            try (OutputStream out = album.openOutputStream(place)) {
                out.write(content);
            }
            call.resolve();
        } catch (Exception failure) {
            if (place != null) album.delete(place, null, null);
            call.reject(failure.toString());
        }
    }
}
