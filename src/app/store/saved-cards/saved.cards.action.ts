import { createAction, props } from '@ngrx/store';

/** A payment card that the company has saved with the card acquirer. */
export interface SavedCard {
  id: number | string;
  [field: string]: any;
}

export const addSavedCard = createAction('[Platform Saved Cards] Add Saved Card', props<{ card: SavedCard }>());
