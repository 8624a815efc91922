import AuthenticationServices
import Capacitor

/// The identity provider's page. Any other browser would show the page that the provider leads back to, instead of the app.
@objc(SignInPagePlugin)
class SignInPagePlugin: CAPPlugin, CAPBridgedPlugin, ASWebAuthenticationPresentationContextProviding {
    let identifier = "SignInPagePlugin"
    let jsName = "SignInPage"
    let pluginMethods = [CAPPluginMethod(#selector(visit))]

    private var session: ASWebAuthenticationSession?

    /// Answers `{ answer }`, the address by which the provider leads back, or `{}` when the customer has closed the page.
    @objc func visit(_ call: CAPPluginCall) {
        guard let url = call.getString("url").flatMap(URL.init(string:)),
              let back = call.getString("redirectUrl").flatMap(URL.init(string:)), let host = back.host
        else { return call.reject("The page and the way back have to be addresses.") }
        DispatchQueue.main.async {
            let session = ASWebAuthenticationSession(url: url, callback: .https(host: host, path: back.path)) { answer, error in
                self.session = nil
                if let answer { return call.resolve(["answer": answer.absoluteString]) }
                if (error as? ASWebAuthenticationSessionError)?.code == .canceledLogin { return call.resolve([:]) }
                call.reject(error?.localizedDescription ?? "The page can't be shown.")
            }
            session.presentationContextProvider = self
            self.session = session
            if !session.start() { call.reject("The page can't be shown.") }
        }
    }

    func presentationAnchor(for session: ASWebAuthenticationSession) -> ASPresentationAnchor {
        bridge?.viewController?.view.window ?? ASPresentationAnchor()
    }
}
