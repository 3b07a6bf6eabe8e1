/** What the tests call, and what calls them back. */
final class Sample {
    private Sample() {}

    static native void tell(String text, boolean flag);

    static String reverse(String text) {
        return new StringBuilder(text).reverse().toString();
    }

    static int countUnits(String text) {
        return text.length();
    }

    static String cutEmoji() {
        return "a\uD83D";
    }

    static String giveNull() {
        return null;
    }

    static String fail(String text) {
        throw new IllegalStateException(text);
    }

    static void callBackFromAnotherThread() throws InterruptedException {
        Thread thread = new Thread(() -> tell("안녕 \uD83D\uDE00", true));
        thread.start();
        thread.join();
    }
}
