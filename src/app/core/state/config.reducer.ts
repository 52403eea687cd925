import { createReducer, on } from '@ngrx/store';

import { removeById, replaceById } from '@app/core/lists/by.id';
import * as actions from './config.action';
import {
  DeleteDocumentV4,
  AddDocumentV4,
  AddDocument,
  UpdateDocumentV4,
  UpdateDocument,
  SetDocumentsV4,
  SetDocuments,
  SetDocumentTypesV4,
  SetDocumentTypes,
} from '@app/domain/documents/documents.action';
import {
  DeleteRecipient,
  SetFlutterWaveBankList,
  AddRecipient,
  UpdateRecipient,
  SetRecipients,
} from '@app/domain/wallets/recipients.action';
import { UpdateCurrency, SetCurrencies } from '@app/domain/currencies/currencies.action';
import { ConfigState, initialConfigState } from './config.state';

export const configReducers = createReducer(
  initialConfigState,
  on(SetCurrencies, (state, { currencies }): ConfigState => ({ ...state, currencies })),
  on(SetRecipients, (state, { recipients }): ConfigState => ({ ...state, recipients })),
  on(SetDocumentTypes, (state, { documentTypes }): ConfigState => ({ ...state, documentTypes })),
  on(SetDocumentTypesV4, (state, { documentTypesV4 }): ConfigState => ({ ...state, documentTypesV4 })),
  on(SetDocuments, (state, { documents }): ConfigState => ({ ...state, documents })),
  on(SetDocumentsV4, (state, { documentsV4 }): ConfigState => ({ ...state, documentsV4 })),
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
  on(UpdateCurrency, (state, { currency }): ConfigState => ({
    ...state,
    currencies: replaceById(state.currencies ?? [], currency),
  })),
  on(UpdateRecipient, (state, { recipient }): ConfigState => ({
    ...state,
    recipients: replaceById(state.recipients ?? [], recipient),
  })),
  on(UpdateDocument, (state, { document }): ConfigState => ({
    ...state,
    documents: state.documents && replaceById(state.documents, document),
  })),
  on(UpdateDocumentV4, (state, { document }): ConfigState => ({
    ...state,
    documentsV4: state.documentsV4 && replaceById(state.documentsV4, document),
  })),
  on(AddRecipient, (state, { recipient }): ConfigState => ({
    ...state,
    recipients: [...(state.recipients ?? []), recipient],
  })),
  on(AddDocument, (state, { document }): ConfigState => ({
    ...state,
    documents: [...(state.documents ?? []), document],
  })),
  on(AddDocumentV4, (state, { document }): ConfigState => ({
    ...state,
    documentsV4: [...(state.documentsV4 ?? []), document],
  })),
  on(SetFlutterWaveBankList, (state, { banks }): ConfigState => ({
    ...state,
    flutterwaveBankList: [...(state.flutterwaveBankList ?? []), banks],
  })),
  on(DeleteRecipient, (state, { id }): ConfigState => ({
    ...state,
    recipients: removeById(state.recipients ?? [], id),
  })),
  on(DeleteDocumentV4, (state, { id }): ConfigState => ({
    ...state,
    documentsV4: state.documentsV4 && removeById(state.documentsV4, id),
  })),
  on(actions.ToggleMenuState, (state): ConfigState => ({ ...state, isMenuCollapsed: !state.isMenuCollapsed })),
  on(actions.ToggleMobileMenuState, (state): ConfigState => ({ ...state, isMobileMenuOpen: !state.isMobileMenuOpen })),
  on(actions.ToggleInfoSideNav, (state): ConfigState => ({ ...state, isInfoSideNavOpen: !state.isInfoSideNavOpen })),
);
