/** Said once, when a save would put the user's version in place of one that they have not seen. */
export const OVERTAKEN =
  'Somebody else has changed this meanwhile. Open it again to see their change, or save once more to put yours in its place.';
