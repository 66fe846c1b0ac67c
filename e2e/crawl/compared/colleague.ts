import { emailAddressOf } from '@demo/demo-users';
import type { DemoServer } from '@demo/server/demo-server';

/** What another administrator asks of the server. Returns nothing if it refuses. */
export async function askAsColleague(
  demo: DemoServer,
  method: string,
  path: string,
  data?: object,
): Promise<object | undefined> {
  const response = await demo.fetch(`https://server.test/v1/${path}`, {
    method,
    headers: {
      authorization: `Bearer ${demo.accessTokenFor(emailAddressOf('admin'))}`,
      'content-type': 'application/vnd.api+json',
    },
    body: data && JSON.stringify({ data }),
  });

  const text = await response.text();
  return response.ok ? Object(text && JSON.parse(text)) : undefined;
}
