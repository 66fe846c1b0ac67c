import { isBlank } from '@lib/values/presence';
import type { SettingViewProps } from '@ui/settings/setting-option';
import { OrBlank } from '@ui/text/or-blank';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

/** Makes the view of a setting from a function that formats its value. */
export function shownAs<Value>(format: (value: Value) => ReactNode, blank = 'Not set') {
  return observer(function ShowValue({ value }: SettingViewProps<Value>) {
    return <OrBlank blank={blank}>{isBlank(value) ? null : format(value as Value)}</OrBlank>;
  });
}
