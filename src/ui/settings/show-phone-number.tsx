import type { Maybe } from '@lib/values/presence';
import { OrBlank } from '@ui/text/or-blank';
import { observer } from 'mobx-react-lite';
import type { SettingViewProps } from './setting-option';

/** Shows a phone number in the form that the server sends in a second attribute, whose name ends in "Formatted". */
export const ShowPhoneNumber = observer(function ShowPhoneNumber(props: SettingViewProps<string>) {
  const { model, attribute, value } = props;
  const formatted = model.getValue(`${attribute}Formatted`) as Maybe<string>;

  return <OrBlank blank="Not set">{value && (formatted || value)}</OrBlank>;
});
