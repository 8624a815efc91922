import Capacitor
import PassKit

/// The sheet of Apple Pay. `pay` answers as soon as the customer has confirmed; the sheet then waits for `finish`.
/// Where the customer has closed it, the answer is empty: without the braces there would be none at all.
@objc(PhoneWalletPlugin)
class PhoneWalletPlugin: CAPPlugin, CAPBridgedPlugin {
    let identifier = "PhoneWalletPlugin"
    let jsName = "PhoneWallet"
    let pluginMethods = [
        CAPPluginMethod(#selector(userCanPay)),
        CAPPluginMethod(#selector(pay)),
        CAPPluginMethod(#selector(finish))
    ]

    private var sheet: PKPaymentAuthorizationController?
    private var payment: CAPPluginCall?
    private var tellSheet: ((PKPaymentAuthorizationResult) -> Void)?

    @objc func userCanPay(_ call: CAPPluginCall) {
        guard let settings = WalletSettings(call) else { return call.resolve(["canPay": false]) }
        call.resolve([
            "canPay": PKPaymentAuthorizationController.canMakePayments(
                usingNetworks: settings.networks, capabilities: settings.capabilities)
        ])
    }

    @objc func pay(_ call: CAPPluginCall) {
        guard let settings = WalletSettings(call), let items = call.getArray("items", JSObject.self), !items.isEmpty else {
            return call.reject("The wallet needs its settings and what is to be paid.")
        }
        let request = PKPaymentRequest()
        request.merchantIdentifier = settings.merchant
        request.countryCode = settings.country
        request.currencyCode = settings.currency
        request.supportedNetworks = settings.networks
        request.merchantCapabilities = settings.capabilities
        request.paymentSummaryItems = items.map { item in
            PKPaymentSummaryItem(
                label: item["label"] as? String ?? "", amount: NSDecimalNumber(string: item["amount"] as? String))
        }
        DispatchQueue.main.async {
            guard self.sheet == nil else { return call.reject("The wallet is open already.") }
            let sheet = PKPaymentAuthorizationController(paymentRequest: request)
            sheet.delegate = self
            self.sheet = sheet
            self.payment = call
            sheet.present { isShown in
                if !isShown { self.end { $0.reject("The wallet can't be shown.") } }
            }
        }
    }

    /// Without `isPaid` nobody knows what came of it: the sheet says nothing and goes. After 30 seconds it has gone by itself.
    @objc func finish(_ call: CAPPluginCall) {
        let isPaid = call.getBool("isPaid")
        DispatchQueue.main.async {
            if let isPaid, let tellSheet = self.tellSheet {
                tellSheet(PKPaymentAuthorizationResult(status: isPaid ? .success : .failure, errors: nil))
            } else {
                self.sheet?.dismiss()
                self.end { $0.resolve([:]) }
            }
            self.tellSheet = nil
            call.resolve()
        }
    }

    private func end(_ answer: (CAPPluginCall) -> Void) {
        if let payment { answer(payment) }
        payment = nil
        sheet = nil
        tellSheet = nil
    }
}

extension PhoneWalletPlugin: PKPaymentAuthorizationControllerDelegate {
    func paymentAuthorizationController(
        _ controller: PKPaymentAuthorizationController, didAuthorizePayment authorized: PKPayment,
        handler completion: @escaping (PKPaymentAuthorizationResult) -> Void
    ) {
        tellSheet = completion
        // Already the JSON that the marketplace takes: data, signature, header and version. Simulators leave it empty.
        payment?.resolve(["token": String(decoding: authorized.token.paymentData, as: UTF8.self)])
        payment = nil
    }

    /// The customer has closed the sheet, or it has shown how the payment ended.
    func paymentAuthorizationControllerDidFinish(_ controller: PKPaymentAuthorizationController) {
        controller.dismiss()
        end { $0.resolve([:]) }
    }
}

/// The configuration's `walletPaymentsConfig.applePay`, as the app passes it on.
private struct WalletSettings {
    let merchant: String
    let country: String
    let currency: String
    let networks: [PKPaymentNetwork]
    let capabilities: PKMerchantCapability

    init?(_ call: CAPPluginCall) {
        guard let data = call.getObject("settings")?["data"] as? JSObject,
              let merchant = data["merchantIdentifier"] as? String,
              let country = data["countryCode"] as? String,
              let currency = data["currencyCode"] as? String
        else { return nil }
        self.merchant = merchant
        self.country = country
        self.currency = currency
        let known: [String: PKPaymentNetwork] = [
            "visa": .visa, "masterCard": .masterCard, "amex": .amex, "discover": .discover
        ]
        networks = (data["supportedNetworks"] as? [String] ?? []).compactMap { known[$0] }
        let abilities: [String: PKMerchantCapability] = ["3DS": .threeDSecure, "debit": .debit, "credit": .credit]
        capabilities = PKMerchantCapability((data["merchantCapabilities"] as? [String] ?? []).compactMap { abilities[$0] })
    }
}
