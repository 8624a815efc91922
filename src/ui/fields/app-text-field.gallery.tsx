import { State, States } from '#ui/gallery/states.tsx'
import { AppTextField } from './app-text-field.tsx'

export default function AppTextFieldStates() {
  return (
    <States>
      <State name="Kinds">
        <AppTextField kind="email" />
        <AppTextField kind="emailAndUserName" label="Username or Email" />
        <AppTextField kind="password" />
        <AppTextField kind="pin" />
        <AppTextField kind="cvv" />
        <AppTextField kind="name" label="Cardholder Name" />
        <AppTextField kind="text" label="Your name" />
        <AppTextField kind="date" label="Birthday" hint="MM/DD/YYYY" />
      </State>
      <State name="With text">
        <AppTextField kind="email" initialText="maya@example.com" />
        <AppTextField kind="password" initialText="correct horse" />
      </State>
      <State name="With an error">
        <AppTextField kind="email" initialText="maya@" errorText="Please enter a valid email address" />
        <AppTextField
          kind="password"
          initialText="short"
          errorText="Password must be between 8 and 30 characters. No trailing or leading spaces."
        />
        <AppTextField kind="email" initialText="maya@" errorText="Its icon replaces the control" showErrorIcon />
        <AppTextField kind="text" label="MM" initialText="13" errorText="Not shown" showErrorText={false} />
      </State>
      <State name="Dense, filled, disabled">
        <AppTextField kind="text" label="Dense" dense />
        <AppTextField kind="text" label="Filled" filled />
        <AppTextField kind="email" initialText="maya@example.com" disabled />
      </State>
    </States>
  )
}
