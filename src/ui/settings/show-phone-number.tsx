import type { Maybe } from '@lib/values/presence';
import { OrBlank } from '@ui/text/or-blank';
import { observer } from 'mobx-react-lite';
import type { SettingViewProps } from './setting-option';

/** A number as the server lays it out, which it sends beside the attribute as "…Formatted". */
export const ShowPhoneNumber = observer(function ShowPhoneNumber(props: SettingViewProps<string>) {
  const { model, attribute, value } = props;
  const formatted = model.getValue(`${attribute}Formatted`) as Maybe<string>;

  return <OrBlank blank="Not set">{value && (formatted || value)}</OrBlank>;
});
