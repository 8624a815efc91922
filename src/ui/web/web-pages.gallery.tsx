import { useState } from 'react'
import { State, States } from '#ui/gallery/states.tsx'
import { CheckoutView } from './checkout-view.tsx'
import { WebPageView } from './web-page-view.tsx'

const page = (name: string) => new URL(`/sandbox/pages/${name}`, location.href).href

export default function WebPageStates() {
  const [end, setEnd] = useState('')
  return (
    <States>
      <State name="A page from outside" isFull>
        <div style={{ display: 'grid', height: 360 }}>
          <WebPageView title="Help" url={page('help')} onClose={() => {}} />
        </div>
      </State>
      <State name="No secure address" isFull>
        <div style={{ display: 'grid', height: 200 }}>
          <WebPageView title="Help" url="http://vixo.example/help" onClose={() => {}} />
        </div>
      </State>
      <State name="A checkout elsewhere" isFull>
        <div style={{ display: 'grid', height: 200 }}>
          <CheckoutView
            url={`${page('tavel-pay')}?token=EC-1`}
            returnUrl={page('tavel-pay')}
            cancelUrl={page('store')}
            onEnd={(token) => setEnd(token ? `Approved: ${token}` : 'Given up')}
          />
        </div>
        <p role="status">{end}</p>
      </State>
    </States>
  )
}
