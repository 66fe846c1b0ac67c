import type { DeviceDescription } from '@platform/shell/phone-shell';

/** A phone as error reports and the server know it. Its name keeps only printable ASCII. */
export function deviceInfo({ platform, model, manufacturer, name, osVersion }: DeviceDescription) {
  return {
    platform,
    model,
    manufacturer,
    ...(name && { name: name.replaceAll(/[^ -~]+/g, '') }),
    version: osVersion,
  };
}
