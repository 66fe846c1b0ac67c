import { ALL_RECORD_TYPES } from '@app/record-types/all-record-types';
import { ServerError } from '@core/errors/server-error';
import { RecordCatalog } from '@core/store/record-catalog';
import { declarationsOfRecords } from '@demo/schema/declarations-of-records';
import { KnownNames } from '@demo/schema/known-names';
import KNOWN_NAMES from '@demo/schema/known-names.txt?raw';
import { Schema } from '@demo/schema/schema';
import { uniq } from '@lib/lists/uniq';
import { Comparison } from './comparison';
import { reportOf } from './report';
import type { ServerReader } from './server-reader';

const MAX_CONCURRENT = 4;

interface ProbeOptions {
  /** The resources to compare, such as "invoices". All of them if it is empty. */
  only?: readonly string[];
  onProgress?: (text: string) => void;
}

/** Compares a server with what the client expects. Throws an error if the server cannot be compared at all. */
export async function probe(server: ServerReader, { only = [], onProgress }: ProbeOptions = {}) {
  const names = new KnownNames(KNOWN_NAMES);
  const known = uniq(names.all.map(({ type }) => type));
  const unknown = only.filter((type) => !known.includes(type));
  if (unknown.length > 0)
    throw new Error(`Unknown: ${unknown.join(', ')}. The resources are in demo/schema/known-names.txt.`);

  const user = await server.read('users/me');
  if (user instanceof ServerError) {
    throw new Error(`GET /v1/users/me must return the user of the token, but it failed: ${user.message}`);
  }

  const schema = new Schema(declarationsOfRecords(new RecordCatalog(ALL_RECORD_TYPES)));
  const comparison = new Comparison(schema, names, server);
  const types = known.filter((type) => only.length === 0 || only.includes(type));
  const remaining = types.entries();

  const compareRemaining = async () => {
    for (const [index, type] of remaining) {
      onProgress?.(`${index + 1} of ${types.length}: ${type}`);
      await comparison.compare(type);
    }
  };
  await Promise.all(Array.from({ length: MAX_CONCURRENT }, compareRemaining));
  comparison.compareRecords(types);

  return { findings: comparison.findings, report: reportOf(comparison, names) };
}
