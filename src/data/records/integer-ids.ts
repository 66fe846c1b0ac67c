import { transformed } from '@core/store/fields';
import { eachItem } from '@core/store/merges';

/** A list of ids that the server stores as numbers: `trailerClassificationIds: integerIds`. */
export const integerIds = transformed<readonly string[]>(
  {
    deserialize: (wire) => (Array.isArray(wire) ? wire.map(String) : []),
    serialize: (ids) => ids.map((id) => Number.parseInt(id, 10)),
  },
  { default: () => [], merge: eachItem },
);
