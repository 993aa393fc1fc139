package com.velmora.clean;

import java.io.ByteArrayOutputStream;
import java.io.File;
import java.io.FileInputStream;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.net.HttpURLConnection;
import java.net.URL;
import java.util.zip.ZipEntry;
import java.util.zip.ZipInputStream;

/** What packages need of files and the network. */
final class Packages {

    interface Progress {
        void at(long loaded, long total);
    }

    private Packages() {}

    /** Gives the HTTP status; only with 200 there is a file. Progress comes at each whole percent. */
    static int download(String address, File file, int timeout, Progress progress) throws IOException {
        HttpURLConnection connection = (HttpURLConnection) new URL(address).openConnection();
        connection.setConnectTimeout(timeout);
        connection.setReadTimeout(timeout);
        // A packed answer would not tell its size.
        connection.setRequestProperty("Accept-Encoding", "identity");
        try {
            int status = connection.getResponseCode();
            if (status != HttpURLConnection.HTTP_OK) return status;
            String length = connection.getHeaderField("Content-Length");
            long total = length == null ? 0 : Long.parseLong(length);
            long[] seen = { 0, 0 };
            try (InputStream in = connection.getInputStream(); OutputStream out = new FileOutputStream(file)) {
                copy(in, out, count -> {
                    seen[0] += count;
                    long percent = total > 0 ? seen[0] * 100 / total : 0;
                    if (percent != seen[1]) progress.at(seen[0], total);
                    seen[1] = percent;
                });
            }
            return status;
        } catch (IOException failure) {
            file.delete();
            throw failure;
        } finally {
            connection.disconnect();
        }
    }

    /** Unpacks a zip archive; what follows its entries, such as a signature, is left alone. */
    static void unpack(File archive, File folder) throws IOException {
        try (ZipInputStream zip = new ZipInputStream(new FileInputStream(archive))) {
            for (ZipEntry entry = zip.getNextEntry(); entry != null; entry = zip.getNextEntry()) {
                File file = new File(folder, entry.getName());
                if (!file.getCanonicalPath().startsWith(folder.getCanonicalPath() + File.separator)) {
                    throw new IOException("a file outside of the folder: " + entry.getName());
                }
                if (entry.isDirectory()) continue;
                file.getParentFile().mkdirs();
                try (OutputStream out = new FileOutputStream(file)) {
                    copy(zip, out, count -> {});
                }
            }
        }
    }

    static String text(File file) throws IOException {
        try (InputStream in = new FileInputStream(file)) {
            ByteArrayOutputStream out = new ByteArrayOutputStream();
            copy(in, out, count -> {});
            return out.toString("UTF-8");
        }
    }

    static void delete(File file) {
        File[] inside = file.listFiles();
        if (inside != null) for (File each : inside) delete(each);
        file.delete();
    }

    private interface Counter {
        void add(int count);
    }

    private static void copy(InputStream in, OutputStream out, Counter counter) throws IOException {
        byte[] buffer = new byte[64 * 1024];
        for (int count = in.read(buffer); count >= 0; count = in.read(buffer)) {
            out.write(buffer, 0, count);
            counter.add(count);
        }
    }
}
