import { createReducer, on } from '@ngrx/store';

import { removeById, replaceById } from '@app/core/lists/by.id';
import * as actions from './config.action';
import { ConfigState, initialConfigState } from './config.state';

export const configReducers = createReducer(
  initialConfigState,
  on(actions.SetCurrencies, (state, { currencies }): ConfigState => ({ ...state, currencies })),
  on(actions.SetRecipients, (state, { recipients }): ConfigState => ({ ...state, recipients })),
  on(actions.SetDocumentTypes, (state, { documentTypes }): ConfigState => ({ ...state, documentTypes })),
  on(actions.SetDocumentTypesV4, (state, { documentTypesV4 }): ConfigState => ({ ...state, documentTypesV4 })),
  on(actions.SetDocuments, (state, { documents }): ConfigState => ({ ...state, documents })),
  on(actions.SetDocumentsV4, (state, { documentsV4 }): ConfigState => ({ ...state, documentsV4 })),
  on(actions.ToggleSidebarState, (state, { isSidebarCollapsed }): ConfigState => ({ ...state, isSidebarCollapsed })),
  on(actions.SetCountries, (state, { countries }): ConfigState => ({ ...state, countries })),
  on(actions.ToggleAdditionalHelpNav, (state, { isAdditionHelpNavOpen }): ConfigState => ({
    ...state,
    isAdditionHelpNavOpen,
  })),
  on(actions.SetAdditionalHelpContent, (state, { additionalHelpType }): ConfigState => ({
    ...state,
    additionalHelpType,
  })),
  on(actions.TogglePlatformUI, (state, { showNewUI }): ConfigState => ({ ...state, showNewUI })),
  on(actions.SetPlatformTheme, (state, { theme }): ConfigState => ({ ...state, theme })),
  on(actions.UpdateCurrency, (state, { currency }): ConfigState => ({
    ...state,
    currencies: replaceById(state.currencies ?? [], currency),
  })),
  on(actions.UpdateRecipient, (state, { recipient }): ConfigState => ({
    ...state,
    recipients: replaceById(state.recipients ?? [], recipient),
  })),
  on(actions.UpdateDocument, (state, { document }): ConfigState => ({
    ...state,
    documents: state.documents && replaceById(state.documents, document),
  })),
  on(actions.UpdateDocumentV4, (state, { document }): ConfigState => ({
    ...state,
    documentsV4: state.documentsV4 && replaceById(state.documentsV4, document),
  })),
  on(actions.AddRecipient, (state, { recipient }): ConfigState => ({
    ...state,
    recipients: [...(state.recipients ?? []), recipient],
  })),
  on(actions.AddDocument, (state, { document }): ConfigState => ({
    ...state,
    documents: [...(state.documents ?? []), document],
  })),
  on(actions.AddDocumentV4, (state, { document }): ConfigState => ({
    ...state,
    documentsV4: [...(state.documentsV4 ?? []), document],
  })),
  on(actions.SetFlutterWaveBankList, (state, { banks }): ConfigState => ({
    ...state,
    flutterwaveBankList: [...(state.flutterwaveBankList ?? []), banks],
  })),
  on(actions.DeleteRecipient, (state, { id }): ConfigState => ({
    ...state,
    recipients: removeById(state.recipients ?? [], id),
  })),
  on(actions.DeleteDocumentV4, (state, { id }): ConfigState => ({
    ...state,
    documentsV4: state.documentsV4 && removeById(state.documentsV4, id),
  })),
  on(actions.ToggleMenuState, (state): ConfigState => ({ ...state, isMenuCollapsed: !state.isMenuCollapsed })),
  on(actions.ToggleMobileMenuState, (state): ConfigState => ({ ...state, isMobileMenuOpen: !state.isMobileMenuOpen })),
  on(actions.ToggleInfoSideNav, (state): ConfigState => ({ ...state, isInfoSideNavOpen: !state.isInfoSideNavOpen })),
);
