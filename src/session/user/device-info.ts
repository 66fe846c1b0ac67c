import type { DeviceDescription } from '@platform/shell/phone-shell';

/** Describes a phone for error reports and for the server. Its name keeps only printable ASCII. */
export function deviceInfo({ platform, model, manufacturer, name, osVersion }: DeviceDescription) {
  return {
    platform,
    model,
    manufacturer,
    ...(name && { name: name.replaceAll(/[^ -~]+/g, '') }),
    version: osVersion,
  };
}
