import { validates } from '@core/validation/validates';
import { completeHref } from '@lib/links/safe-href';

export function addressRules(address: string) {
  return [
    validates.presence(),
    validates.inline(() => !!completeHref(address) || 'Only web, mail and phone addresses can be used'),
  ];
}
