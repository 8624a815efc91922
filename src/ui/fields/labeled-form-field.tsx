import { TextField, type TextFieldProps } from './text-field.tsx'

/** A plain field of a long form, such as an address. */
export const LabeledFormField = (props: TextFieldProps) => <TextField {...props} look="thin" />
