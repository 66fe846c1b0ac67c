import type { App } from '@core/services/app';
import type { Maybe } from '@lib/values/presence';
import { Configuration } from '@platform/configuration/configuration';

/** Returns the address of a stored file. With `shouldWait`, the server responds only when the file is ready. */
export function getBestUrl(app: App, objectKey: Maybe<string>, shouldWait: boolean): string | undefined {
  if (!objectKey) return undefined;

  const { fileRedirectUrl, host } = app.use(Configuration);
  const query = `key=${encodeURIComponent(objectKey)}${shouldWait ? '&wait=true' : ''}`;
  return `${fileRedirectUrl ?? host}/prod/redirect-file-attachments?${query}`;
}
