import Capacitor
import WebKit

/// Pages of others stand in frames of the app. Only the app itself may call the phone's services.
class MainViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        guard let webView = webView, let handler = webView.navigationDelegate as? WKScriptMessageHandler else { return }
        let controller = webView.configuration.userContentController
        controller.removeScriptMessageHandler(forName: "bridge")
        controller.add(MainFrameOnly(handler), name: "bridge")
    }
}

private class MainFrameOnly: NSObject, WKScriptMessageHandler {
    private weak var handler: WKScriptMessageHandler?

    init(_ handler: WKScriptMessageHandler) {
        self.handler = handler
    }

    func userContentController(_ controller: WKUserContentController, didReceive message: WKScriptMessage) {
        if message.frameInfo.isMainFrame { handler?.userContentController(controller, didReceive: message) }
    }
}
