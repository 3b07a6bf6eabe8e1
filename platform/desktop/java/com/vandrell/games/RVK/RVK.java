package com.vandrell.games.RVK;

import java.io.IOException;
import java.net.URI;
import java.net.URISyntaxException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.attribute.PosixFilePermissions;
import java.security.GeneralSecurityException;
import java.security.MessageDigest;
import java.security.SecureRandom;
import java.util.Base64;
import java.util.HexFormat;
import java.util.Map;
import java.util.Set;
import java.util.UUID;
import java.util.regex.Pattern;
import java.util.stream.Collectors;
import javax.crypto.Cipher;
import javax.crypto.Mac;
import javax.crypto.spec.GCMParameterSpec;
import javax.crypto.spec.SecretKeySpec;

/**
 * The phone's part for the desktop program. Store, logins and sharing are played here: a purchase costs nothing, and
 * every login finds the account that belongs to this machine.
 */
final class RVK {
    private static final String VERSION = "1.0.0";
    private static final String MARKET = "GOOGLE";

    private static final int IV_BYTES = 12;
    private static final int TAG_BITS = 128;
    private static final SecureRandom RANDOM = new SecureRandom();

    private static final Set<String> ADDRESS_SCHEMES = Set.of("http", "https", "market");

    private static String cipherKeyText;
    private static SecretKeySpec cipherKey;

    static {
        // Loads the cipher, which takes a while, before the first message comes.
        answerLater(() -> {
            try {
                encryption("", "");
            } catch (GeneralSecurityException unavailable) {
                tell("no cipher: " + unavailable);
            }
        });
    }

    private RVK() {}

    // --- What the game hears, on any thread ---

    private static native void sendProductInfo(String prices);

    private static native void sendReceipt(
            String recordNo, String secretToken, String orderId, String message, String receipt);

    private static native void didFinishFacebookLogin(String userId);

    private static native void didFinishGPGSLogin(String userId);

    private static native void didAnswerKakao(String answer);

    private static native void setIsIgnoreDisconnect(boolean ignore);

    /** As a phone's store and login pages answer: later, and on a thread of their own. */
    private static void answerLater(Runnable answer) {
        Thread thread = new Thread(answer, "answer");
        thread.setDaemon(true);
        thread.start();
    }

    // --- Messages: base64 of the start value, the AES-GCM cipher text and its tag ---

    static String encryption(String text, String key) throws GeneralSecurityException {
        byte[] iv = new byte[IV_BYTES];
        RANDOM.nextBytes(iv);
        byte[] sealed = makeCipher(Cipher.ENCRYPT_MODE, key, iv).doFinal(text.getBytes(StandardCharsets.UTF_8));
        byte[] message = new byte[IV_BYTES + sealed.length];
        System.arraycopy(iv, 0, message, 0, IV_BYTES);
        System.arraycopy(sealed, 0, message, IV_BYTES, sealed.length);
        return Base64.getEncoder().encodeToString(message);
    }

    static String decryption(String text, String key) throws GeneralSecurityException {
        byte[] message = Base64.getDecoder().decode(text);
        if (message.length < IV_BYTES) throw new GeneralSecurityException("too short");
        Cipher cipher = makeCipher(Cipher.DECRYPT_MODE, key, message);
        return new String(cipher.doFinal(message, IV_BYTES, message.length - IV_BYTES), StandardCharsets.UTF_8);
    }

    /** The start value is at the front of the bytes. */
    private static synchronized Cipher makeCipher(int mode, String key, byte[] iv)
            throws GeneralSecurityException {
        if (!key.equals(cipherKeyText)) {
            byte[] hash = MessageDigest.getInstance("SHA-256").digest(key.getBytes(StandardCharsets.UTF_8));
            cipherKey = new SecretKeySpec(hash, "AES");
            cipherKeyText = key;
        }
        Cipher cipher = Cipher.getInstance("AES/GCM/NoPadding");
        cipher.init(mode, cipherKey, new GCMParameterSpec(TAG_BITS, iv, 0, IV_BYTES));
        return cipher;
    }

    // --- The device ---

    /** Made once for each user of this machine. */
    static String getDeviceKey() throws IOException {
        Path file = getDataFolder().resolve("device-key");
        if (Files.exists(file)) {
            String key = Files.readString(file).strip();
            if (!key.isEmpty()) return key;
        }
        String key = UUID.randomUUID().toString();
        Files.createDirectories(file.getParent());
        Files.writeString(file, key);
        Files.setPosixFilePermissions(file, PosixFilePermissions.fromString("rw-------"));
        return key;
    }

    private static Path getDataFolder() {
        String data = System.getenv("XDG_DATA_HOME");
        Path folder = data == null || data.isEmpty() ? Path.of(System.getProperty("user.home"), ".local/share") : Path.of(data);
        return folder.resolve("rvk");
    }

    static String getPushKey() {
        return "";
    }

    static String getCurVersion() {
        return VERSION;
    }

    static String getMarketType() {
        return MARKET;
    }

    static boolean checkMemory(int megabytes) throws IOException {
        for (String line : Files.readAllLines(Path.of("/proc/meminfo"))) {
            if (line.startsWith("MemAvailable:")) {
                return Long.parseLong(line.replaceAll("\\D", "")) / 1024 >= megabytes;
            }
        }
        return true;
    }

    static boolean isInstalledApp(String id) {
        return false;
    }

    // --- Pages ---

    /** Addresses may come from a server: only pages and store links, and never through a shell. */
    static void openURL(String address) throws IOException {
        try {
            URI page = new URI(address);
            if (page.getScheme() != null && ADDRESS_SCHEMES.contains(page.getScheme().toLowerCase())) {
                new ProcessBuilder("xdg-open", page.toASCIIString())
                        .redirectOutput(ProcessBuilder.Redirect.DISCARD)
                        .redirectError(ProcessBuilder.Redirect.DISCARD)
                        .start();
                return;
            }
        } catch (URISyntaxException invalid) {
            // Told below.
        }
        tell("not an address to open");
    }

    static void showWebView(String address) throws IOException {
        openURL(address);
    }

    static void removeWebView() {}

    static void requestNewVersion() {
        tell("the store would offer the new version");
    }

    static void requestReview() {
        tell("the store would ask for a review");
    }

    // --- The store ---

    /** As the local server's shop has them. */
    private static final Map<String, String> PRICES = Map.of(
            "rvk_diamond_1", "₩1,200",
            "rvk_diamond_2", "₩5,900",
            "rvk_diamond_3", "₩12,000",
            "rvk_diamond_4", "₩36,000",
            "rvk_diamond_5", "₩65,000",
            "rvk_package_1", "₩5,900",
            "rvk_package_2", "₩12,000",
            "rvk_package_3", "₩24,000",
            "rvk_package_4", "₩36,000");

    static void requestProductInfo(String products) {
        String prices = Pattern.compile("\"([^\"\\\\]+)\"").matcher(products).results().map(match -> match.group(1))
                .filter(PRICES::containsKey).map(product -> "\"" + product + "\": \"" + PRICES.get(product) + "\"")
                .collect(Collectors.joining(", ", "{", "}"));
        answerLater(() -> sendProductInfo(prices));
    }

    /**
     * Takes no money. The file "store" beside the device key says how purchases go: "cancel" or "fail", or else well.
     * One that came to nothing has no receipt.
     */
    static void requestMarket(
            int recordNo, String deviceKey, int userNo, String secretToken, String productId, int flag)
            throws IOException, GeneralSecurityException {
        String mood = readMood("store");
        boolean isPaid = !mood.equals("cancel") && !mood.equals("fail");
        String order = isPaid ? UUID.randomUUID().toString() : "";
        String receipt = isPaid ? makeReceipt(order, productId, secretToken) : "";
        answerLater(() -> sendReceipt(String.valueOf(recordNo), secretToken, order, isPaid ? "paid" : mood, receipt));
    }

    private static String readMood(String name) throws IOException {
        Path file = getDataFolder().resolve(name);
        return Files.exists(file) ? Files.readString(file).strip() : "";
    }

    /** The seal ties it to the one order that the token was made for. */
    private static String makeReceipt(String order, String productId, String secretToken)
            throws GeneralSecurityException {
        Mac mac = Mac.getInstance("HmacSHA256");
        mac.init(new SecretKeySpec(secretToken.getBytes(StandardCharsets.UTF_8), "HmacSHA256"));
        byte[] seal = mac.doFinal((order + "\n" + productId).getBytes(StandardCharsets.UTF_8));
        return "{\"order\": \"" + order + "\", \"product\": \"" + productId + "\", \"seal\": \""
                + HexFormat.of().formatHex(seal) + "\"}";
    }

    // --- Accounts and sharing ---

    static void showFacebookLogin() throws IOException {
        String userId = "facebook-" + getDeviceKey();
        answerLater(() -> didFinishFacebookLogin(userId));
    }

    static void showGPGSLogin(int byPlayer) throws IOException {
        String userId = "gpgs-" + getDeviceKey();
        answerLater(() -> didFinishGPGSLogin(userId));
    }

    /**
     * The file "kakao" beside the device key may spoil one step: "auth fail", "localUser silent". After "auth refuse"
     * the player is not authorised.
     */
    static void requestKakao(int request, String what) throws IOException {
        String mood = readMood("kakao");
        if (mood.equals(what + " silent")) return;
        String answer = mood.equals(what + " fail")
                ? "\"status\": \"-1\", \"message\": \"" + what + " failed\""
                : switch (what) {
                    // Before a spoilt token the login gives none.
                    case "login", "token" ->
                        "\"accessToken\": \"" + (mood.startsWith("token") ? "" : UUID.randomUUID()) + "\"";
                    case "auth" -> "\"authorized\": " + !mood.equals("auth refuse");
                    case "messageBlock" -> "\"shown\": true";
                    default -> "\"userId\": \"kakao-" + getDeviceKey() + "\", \"nickname\": \""
                            + System.getProperty("user.name").replaceAll("[\"\\\\]", "")
                            + "\", \"countryIso\": \"KR\", \"verified\": true";
                };
        answerLater(() -> didAnswerKakao("{\"request\": " + request + ", " + answer + "}"));
    }

    static void showGPGSAchievement() {
        tell("the achievements would be shown");
    }

    static void releaseGPGSAchievement(String id) {
        tell("achievement " + id);
    }

    static void shareBadge(int badgeNo, String name) {
        tell("shared badge " + badgeNo + ", " + name);
    }

    static void shareMyCode(String picture, String code) {
        tell("shared code " + code);
    }

    static void closeAllSession() {
        tell("logged out");
    }

    private static void tell(String event) {
        System.out.println("device: " + event);
    }
}
