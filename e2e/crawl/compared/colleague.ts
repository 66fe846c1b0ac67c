/*
 * Calls the demo server's fetch directly with the admin's token and reduces each answer to an
 * object or undefined.
 */
import { emailAddressOf } from '@demo/demo-users';
import type { DemoServer } from '@demo/server/demo-server';

/** Sends a request as another administrator. Returns undefined if the server refuses it. */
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
  // An empty body still gives a truthy object, as Object('') is one, so callers can test the
  // result for success.
  return response.ok ? Object(text && JSON.parse(text)) : undefined;
}
